import { onAccountChange } from '#core/user.ts';
import { uicenter } from '#ui/uicenter.ts';

// Pooled screens keep inputs, photos and replies, which the next account must not find.
onAccountChange(() => uicenter.emptyPool());

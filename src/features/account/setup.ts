import { DUser } from '#core/user.ts';
import { watch } from '#engine/observable.ts';
import { uicenter } from '#ui/uicenter.ts';

// Pooled screens keep inputs, photos and replies, which the next account must not find.
watch(
  () => DUser.uid,
  () => uicenter.emptyPool(),
);

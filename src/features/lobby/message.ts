import { MessagesPanel } from '#halls/messages/messages.tsx';
import { GameKind } from '#protocol/kinds.ts';

export class UIMessage extends MessagesPanel {
  protected readonly kind = GameKind.unknown;
}

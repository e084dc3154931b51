import type { SOCKET_EVENT } from '#core/events.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import type { GameKind } from '#protocol/kinds.ts';
import type { MessageEventName } from '#protocol/operations.ts';

export const EVENT_SOCKET_CONNECTED = 'event:socket:connected';

/** Shows or hides a competition's announcement inside a game. */
export interface GameNotice {
  show: boolean;
  data?: unknown;
}

/** Each operation has one event, shared by all game kinds. A replay that seeks sets `instant`: no delays, no effects. */
export interface SocketEvents
  extends Record<MessageEventName, [message: DGameResp, kind: GameKind, instant?: boolean]> {
  'GameOp.GAME_NOTICE': [notice: GameNotice];
  [EVENT_SOCKET_CONNECTED]: [];
  [SOCKET_EVENT.LOGIN_SUCCESS]: [];
}

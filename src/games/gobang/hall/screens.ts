import type { PlayerCardData } from '#halls/player-card/player-card.tsx';
import { UIConfirmJoin } from '#halls/rooms/confirm-join.tsx';
import type { ConfirmJoinData } from '#play/online/dialogs.ts';
import type { GameRow, JoinRule } from '#protocol/replies/game-lists.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIGoBangAiFight, UIGoBangFastFight, UIGoBangFriendsFight } from './choices.ts';
import { UIGoBangCreateRoom } from './create-room.tsx';
import { UIHallGoBang } from './hall.ts';
import { UIGoBangPersonalMessage, UIGoBangScoreRule, UIGobangWatchFight } from './panels.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    GoBangHall: undefined;
    GoBangAiFight: undefined;
    GoBangFriendsFight: undefined;
    GoBangCreateRoom: { friendId?: string } | undefined;
    GoBangConfimJoin: ConfirmJoinData;
    GoBangFastFight: readonly JoinRule[];
    GoBangWatchFight: readonly GameRow[];
    GoBangScoreRule: UIGoBangScoreRule['data'];
    GoBangPersonalMessage: PlayerCardData;
  }
}

registerScreens({
  GoBangHall: UIHallGoBang,
  GoBangAiFight: UIGoBangAiFight,
  GoBangFriendsFight: UIGoBangFriendsFight,
  GoBangCreateRoom: UIGoBangCreateRoom,
  GoBangConfimJoin: UIConfirmJoin,
  GoBangFastFight: UIGoBangFastFight,
  GoBangWatchFight: UIGobangWatchFight,
  GoBangScoreRule: UIGoBangScoreRule,
  GoBangPersonalMessage: UIGoBangPersonalMessage,
});

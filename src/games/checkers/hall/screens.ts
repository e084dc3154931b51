/*
 * Registers the screens of the checkers hall, with the class behind each name and the data it is
 * opened with. The interface serves the type checker and the call at the end serves the running
 * program, so the two lists have to agree. Other code opens a screen by its registered name, which
 * can differ from the class name: `CheckersManual` is `UICheckersReviewFight`.
 */
import type { PlayerCardData } from '#halls/player-card/player-card.tsx';
import { UIConfirmJoin } from '#halls/rooms/confirm-join.tsx';
import type { RoomSetupData } from '#halls/rooms/time-choice.tsx';
import type { ConfirmJoinData, RoomCreatedData } from '#play/online/dialogs.ts';
import type { GameRow, JoinRule } from '#protocol/replies/game-lists.ts';
import { registerScreens } from '#ui/registry.ts';
import {
  UICheckersAiFight,
  UICheckersCreateFight,
  UICheckersCreateRoom,
  UICheckersFastFight,
  UICheckersGameSuccess,
  UICheckersJoinRoom,
} from './choices.ts';
import { UICheckersHall } from './hall.ts';
import {
  UICheckersExamTip,
  UICheckersPersonalMessage,
  UICheckersReviewFight,
  UICheckersScoreRule,
  UICheckersWatchFight,
} from './panels.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    CheckersHall: undefined;
    CheckersAiFight: undefined;
    CheckersFastFight: readonly JoinRule[];
    CheckersCreateFight: undefined;
    CheckersCreateRoom: RoomSetupData;
    CheckersJoinRoom: undefined;
    CheckersCreateRoomSuccess: RoomCreatedData;
    /**
     * Served by the shared `UIConfirmJoin`, with no checkers subclass to supply a game kind.
     */
    UICheckersConfirmJoin: ConfirmJoinData;
    CheckersManual: undefined;
    CheckersWatchFight: readonly GameRow[];
    CheckersPersonalMessage: PlayerCardData;
    /**
     * Undefined covers the player card, which opens the rules without data.
     */
    CheckersScoreRule: string | undefined;
    UICheckersExamTip: undefined;
  }
}

// Runs as a side effect of importing the module, so that import has to come before a screen is
// shown by name.
registerScreens({
  CheckersHall: UICheckersHall,
  CheckersAiFight: UICheckersAiFight,
  CheckersFastFight: UICheckersFastFight,
  CheckersCreateFight: UICheckersCreateFight,
  CheckersCreateRoom: UICheckersCreateRoom,
  CheckersJoinRoom: UICheckersJoinRoom,
  CheckersCreateRoomSuccess: UICheckersGameSuccess,
  UICheckersConfirmJoin: UIConfirmJoin,
  CheckersManual: UICheckersReviewFight,
  CheckersWatchFight: UICheckersWatchFight,
  CheckersPersonalMessage: UICheckersPersonalMessage,
  CheckersScoreRule: UICheckersScoreRule,
  UICheckersExamTip,
});

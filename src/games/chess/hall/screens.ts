/*
 * Ties the eight chess hall screen names to the classes that draw them. The module augmentation
 * fixes what data each name takes, and registerScreens supplies the class at run time as a side
 * effect of importing the module.
 */
import { UIConfirmJoin } from '#halls/rooms/confirm-join.tsx';
import type { RoomSetupData } from '#halls/rooms/time-choice.tsx';
import type { ConfirmJoinData, RoomCreatedData } from '#play/online/dialogs.ts';
import type { JoinRule } from '#protocol/replies/game-lists.ts';
import { registerScreens } from '#ui/registry.ts';
import {
  UIChessAiFight,
  UIChessCreateFight,
  UIChessCreateRoom,
  UIChessFastFight,
  UIChessGameSuccess,
  UIChessJoinRoom,
} from './choices.ts';
import { UIChessHall } from './hall.ts';

/**
 * Merged into the shared interface for the type checker and gone at run time, so a name added here
 * also needs a class in the call below.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    ChessHall: undefined;
    ChessAiFight: undefined;
    ChessCreateFight: undefined;
    ChessCreateRoom: RoomSetupData;
    ChessJoinRoom: undefined;
    ChessCreateRoomSuccess: RoomCreatedData;
    UIChessConfirmJoin: ConfirmJoinData;
    ChessFastFight: readonly JoinRule[];
  }
}

registerScreens({
  ChessHall: UIChessHall,
  ChessAiFight: UIChessAiFight,
  ChessCreateFight: UIChessCreateFight,
  ChessCreateRoom: UIChessCreateRoom,
  ChessJoinRoom: UIChessJoinRoom,
  ChessCreateRoomSuccess: UIChessGameSuccess,
  UIChessConfirmJoin: UIConfirmJoin,
  ChessFastFight: UIChessFastFight,
});

/*
 * Ties the names of the hall screens to their classes and declares the data that opening each one
 * takes. The names are the ones the errands and the hall table use, so a renamed screen must
 * change here in both places and at its callers.
 */
import type { RoomSetupData } from '#halls/rooms/time-choice.tsx';
import type { JoinRule } from '#protocol/replies/game-lists.ts';
import { registerScreens } from '#ui/registry.ts';
import {
  type SudokuRoomData,
  UISudokuCreateFight,
  UISudokuCreateGameSuccess,
  UISudokuCreateRoom,
  UISudokuJoinRoom,
} from './friend-rooms.tsx';
import { UIHallSudoku } from './hall.ts';
import { UISudokuFastFight, UISudokuGoldFight } from './match-choices.tsx';

declare module '#ui/registry.ts' {
  // undefined marks a screen opened without data. The two match screens take the bare list of
  // rules, while SudokuCreateRoom takes an object that holds them under resp.
  interface Screens {
    SudokuHall: undefined;
    SudokuFastFight: readonly JoinRule[];
    SudokuGoldFight: readonly JoinRule[];
    SudokuCreateFight: undefined;
    SudokuCreateRoom: RoomSetupData;
    SudokuCreateRoomSuccess: SudokuRoomData;
    SudokuJoinRoom: undefined;
  }
}

registerScreens({
  SudokuHall: UIHallSudoku,
  SudokuFastFight: UISudokuFastFight,
  SudokuGoldFight: UISudokuGoldFight,
  SudokuCreateFight: UISudokuCreateFight,
  SudokuCreateRoom: UISudokuCreateRoom,
  SudokuCreateRoomSuccess: UISudokuCreateGameSuccess,
  SudokuJoinRoom: UISudokuJoinRoom,
});

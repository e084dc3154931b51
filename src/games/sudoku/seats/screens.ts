/*
 * Binds three screen names to their classes at run time and, by merging into Screens, to the data
 * each one opens with. The names in both places must agree.
 */
import { registerScreens } from '#ui/registry.ts';
import { type InviteTipData, UISudoSeatInviteTip } from './invite-tip.tsx';
import { type SeatHallData, UISudokuSeatHall } from './seat-hall.tsx';
import { UISudokuWaitTable } from './wait-table.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    SudokuSeatHall: SeatHallData;
    UISudoSeatInviteTip: InviteTipData;
    SudokuWaitTable: boolean | undefined;
  }
}

registerScreens({ SudokuSeatHall: UISudokuSeatHall, UISudoSeatInviteTip, SudokuWaitTable: UISudokuWaitTable });

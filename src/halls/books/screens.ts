/*
 * The book screens are registered by name here, and the type of the data that each one takes is
 * declared alongside.
 */
import { registerScreens } from '#ui/registry.ts';
import type { BookKind, EditedBook, SaveOrder } from './book.ts';
import { type KnowledgePointData, UIChessIssue, UIChessIssuePot } from './issue.tsx';
import { UIChessIssueRecord } from './issue-record.tsx';
import { UIChessBoardRecord } from './library.tsx';
import { type PickerData, UIChessMyBoard } from './picker.tsx';
import { UIChessBoardSave } from './save.tsx';

/**
 * Adds these names to the registry's own interface. An entry here is only a type and registers
 * nothing.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    UIChessBoardRecord: BookKind;
    UIChessBoardSave: SaveOrder;
    UIChessIssue: { type: BookKind };
    UIChessIssuePot: KnowledgePointData;
    UIChessIssueRecord: BookKind;
    UIChessMyBoard: PickerData;
    /** Each game registers its own editor. */
    CChessBoardHit: EditedBook | undefined;
    ChessBoardHit: EditedBook | undefined;
  }
}

// The shorthand keys make each class name the name that uicenter.show is called with, so renaming
// a class also renames its screen.
registerScreens({
  UIChessBoardRecord,
  UIChessBoardSave,
  UIChessIssue,
  UIChessIssuePot,
  UIChessIssueRecord,
  UIChessMyBoard,
});

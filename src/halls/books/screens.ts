import { registerScreens } from '#ui/registry.ts';
import type { BookKind, EditedBook, SaveOrder } from './book.ts';
import { UIChessBoardRecord } from './library.tsx';
import { UIChessBoardSave } from './save.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    UIChessBoardRecord: BookKind;
    UIChessBoardSave: SaveOrder;
    /** Each game registers its own editor. */
    CChessBoardHit: EditedBook | undefined;
    ChessBoardHit: EditedBook | undefined;
  }
}

registerScreens({ UIChessBoardRecord, UIChessBoardSave });

import type { NoticeData } from './dialogs/notice-data.ts';
import type {} from './registry.ts';

// Names that are opened from somewhere but have no class: showing one does nothing.
declare module '#ui/registry.ts' {
  interface Screens {
    Notice: NoticeData;
    HallScene: undefined;
    HallGo: undefined;
    HallCChess: undefined;
    ChessHall: undefined;
    CheckersHall: undefined;
    GoBangHall: undefined;
    SudokuHall: undefined;
    HallCompetition: undefined;
    HallNews: undefined;
    EducationHall: undefined;
  }
}

/*
 * Fits the shared daily-puzzle screens to gobang: hall, history, play and result. Each subclass
 * supplies a table or a few fields, and the base classes do the work. The play screen owns one
 * GobangPuzzleGame, which also draws the board for a watched answer, and `readGobangLine` turns
 * stored answers into lines for both hall and play screen.
 */
import { DailyHall, type DailyHallTable } from '#modes/daily/hall.tsx';
import { DailyHistory } from '#modes/daily/history.tsx';
import { type DailyLabels, DailyPlay, type DailyPlayTable } from '#modes/daily/play.tsx';
import { DailyResult } from '#modes/daily/result.tsx';
import { GameKind } from '#protocol/kinds.ts';
import type { DailyAttempt } from '#protocol/replies/daily.ts';
import { BgmType } from '#ui/layers.ts';
import { readGobangLine } from '../line.ts';
import { GobangPuzzleGame, typeLabel } from './game.tsx';

const kind = GameKind.gobang;

export class UIGoBangDailyHall extends DailyHall {
  protected readonly table: DailyHallTable = {
    kind,
    music: BgmType.gobang,
    showsAuthor: false,
    submit: undefined,
    frameField: 'headBox',
    needsAnswer: true,
    refusesGiftsInCourt: true,
    // Only moves count as steps; stones set up in the root by `AB` or `AW` do not.
    countSteps: (answer) => readGobangLine(answer).moves.length,
  };
}

export class UIGoBangDailyErr extends DailyHistory {
  protected readonly kind = kind;
}

export class UIGoBangDailyGame extends DailyPlay {
  protected readonly game = new GobangPuzzleGame<DailyAttempt>();

  protected readonly table: DailyPlayTable = {
    kind,
    hasMenuInTry: false,
    tellsOfEnds: false,
    readAnswer: readGobangLine,
    // `this.data` is read when a line is drawn, not when the table is built with the screen.
    watchBoard: (line) => this.game.watchBoard(line, this.data),
  };

  protected labels(): DailyLabels {
    return { title: this.data.showName, notes: [], facts: { label_type: typeLabel(this.data) } };
  }
}

export class UIGoBangDailyOver extends DailyResult {
  protected readonly picturesDraws = true;
}

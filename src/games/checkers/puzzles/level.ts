/*
 * Plays one level of the endgame chapters and keeps its progress. Setting up first reads the save,
 * and goes on from it only if it belongs to the same starting position. Each reply of the computer
 * then writes the record with the tally. The screen adds labels and holds the report back until
 * the last move has been shown.
 */
import { GAMES } from '#core/games.ts';
import { asText } from '#core/util/objects.ts';
import { LevelResult } from '#modes/levels/result.tsx';
import { type LevelLabels, LevelPlay, type LevelTable } from '#modes/puzzles/level-play.tsx';
import { LevelProgress } from '#modes/puzzles/progress.ts';
import { GameResult } from '#play/model/result.ts';
import type { JsonObject } from '#protocol/envelope.ts';
import { GameKind } from '#protocol/kinds.ts';
import { levelCode } from '#protocol/level-code.ts';
import type { DEndgameGame } from '#protocol/replies/levels.ts';
import { CK_COLOR } from '#rules/checkers/model.ts';
import { withTurn } from '#rules/checkers/play-control.ts';
import { BgmType, UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { FGameCheckersLocal } from '../game/local.ts';
import { readLine, startOf } from '../line.ts';
import { challenge } from './chapters.ts';
import { CheckersPuzzle, type Tally, tallyLabels, taskNotes } from './game.tsx';

const progress = new LevelProgress(GAMES[GameKind.checkers].endgameKey, (record) => asText(record.Code));

/**
 * The pieces of the position the record starts from, not those after its moves. The turn is set to
 * White on both sides of the comparison, so a difference in it does not matter.
 */
const piecesAtStart = (text: string) => withTurn(startOf(readLine(text)).fen, CK_COLOR.WHITE);

/** None for a record that does not begin where the level does, as an unreadable one does not. */
function readSave(level: DEndgameGame, { chessBook, eatCount, MoveCount }: JsonObject) {
  // A save is plain JSON, so each field is checked before use. One without counters is dropped
  // whole, as its moves could not be matched with a tally.
  if (typeof chessBook !== 'string' || typeof eatCount !== 'number' || typeof MoveCount !== 'number') return undefined;
  const tally: Tally = { eatCount, MoveCount };
  return piecesAtStart(chessBook) === piecesAtStart(level.chessBook) ? { chessBook, tally } : undefined;
}

/** The player moves first, and may decline a capture or break it off. Saved after the computer's moves. */
class CheckersLevelGame extends CheckersPuzzle<DEndgameGame> {
  protected readonly local = new FGameCheckersLocal(true);

  protected override setUp(level: DEndgameGame): void {
    // The game is set up inside the callback, so no move can be made before the save has been
    // looked at.
    progress.read(this, level, (record) => {
      const save = record && readSave(level, record);
      // Must come after the reset in start, or the restored counters would be lost.
      if (save) this.tally = save.tally;
      super.setUp(level, save?.chessBook);
    });
  }

  protected override onMoved(level: DEndgameGame, byComputer: boolean): void {
    super.onMoved(level, byComputer);
    const Code = levelCode(level.bigPointCode, level.smallPointCode);
    // The player's move is saved only together with the reply to it. If he leaves in between, that
    // move is gone and he resumes with the turn his.
    if (byComputer) progress.write({ Code, ...this.tally, chessBook: this.answer });
  }

  protected judge(reachLimit: number, stepLimit: number): GameResult | undefined {
    const { eatCount, MoveCount } = this.tally;
    // Past the limit nothing is judged here. With a limit of 0 the first move gives 1 > 0, so only
    // the engine can end the level.
    if (MoveCount > stepLimit) return undefined;
    if (eatCount >= reachLimit) return GameResult.WIN;
    // The last allowed move loses if it falls short: with a limit of 5, the fifth move either
    // reaches the target or fails.
    return MoveCount === stepLimit ? GameResult.LOSS : undefined;
  }
}

export class UICheckersEndgame extends LevelPlay {
  protected readonly game = new CheckersLevelGame();

  protected readonly table: LevelTable = {
    music: BgmType.ignore,
    backKey: 'ignored',
    leaveName: 'btn_back',
    losesAtZero: false,
    // Without this wait the result could cover a capture still being played. It is a function
    // because the time is known only at the end.
    beforeReport: () => this.delay(this.game.msUntilStill),
    reportsAgain: false,
    progressKey: progress.key,
    showResult: (data) =>
      uicenter.show('CheckersEndgameOver', UILayer.sceneTop, { data, group: uiCreateGroup.checkers, tween: false }),
  };

  protected labels(): LevelLabels {
    const { bigPointTitle, smallPointCode } = this.data;
    return {
      title: `${bigPointTitle}-${smallPointCode}关`,
      notes: taskNotes(this.data),
      counters: tallyLabels(this.game.tally),
    };
  }
}

export class UICheckersEndgameOver extends LevelResult {
  protected readonly challenge = challenge;
}

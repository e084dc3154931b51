/*
 * Runs a single gobang level: play, saving and result. The level game writes its position to a
 * progress store after each of the player's moves and asks that store for a save when a level is
 * set up. The play screen gives the same store's key to its base class, loses at zero time and
 * shows the result screen, which continues through the `challenge` shared with the chapters.
 */
import { GAMES } from '#core/games.ts';
import { asText } from '#core/util/objects.ts';
import { LevelResult } from '#modes/levels/result.tsx';
import { type LevelLabels, LevelPlay, type LevelTable } from '#modes/puzzles/level-play.tsx';
import { LevelProgress } from '#modes/puzzles/progress.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DEndgameGame } from '#protocol/replies/levels.ts';
import { BgmType, UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { challenge } from './chapters.ts';
import { GobangPuzzleGame, typeLabel } from './game.tsx';

/**
 * A save belongs to a level by its two codes joined together: chapter `A` and level `3` give `A3`,
 * so a save from level `4` does not match.
 */
const progress = new LevelProgress(
  GAMES[GameKind.gobang].endgameKey,
  (record) => asText(record.bigPointCode) + asText(record.smallPointCode),
);

/** Saved after the player's moves, so a resumed level begins with the computer's answer. */
class GobangLevelGame extends GobangPuzzleGame<DEndgameGame> {
  protected override setUp(level: DEndgameGame): void {
    const { bigPointCode, smallPointCode } = level;
    // Listening begins before the game does, so the very first move is saved as well. The
    // computer's moves are left out.
    this.listen(this.local.events, 'moved', (_effect, byComputer) => {
      if (!byComputer) progress.write({ bigPointCode, smallPointCode, chessBook: this.local.gameEndGameSgf });
    });
    // Without a usable save the callback gets nothing, and the base class starts from the level's
    // own position.
    progress.read(this, level, (saved) => super.setUp(level, saved && asText(saved.chessBook)));
  }
}

export class UIGoBangEndGame extends LevelPlay {
  protected readonly game = new GobangLevelGame();

  protected readonly table: LevelTable = {
    music: BgmType.ignore,
    backKey: 'ignored',
    leaveName: 'btn_back',
    losesAtZero: true,
    beforeReport: undefined,
    reportsAgain: false,
    progressKey: progress.key,
    showResult: (data) =>
      uicenter.show('GoBangEndgameOver', UILayer.sceneTop, { data, group: uiCreateGroup.gobang, tween: false }),
  };

  protected labels(): LevelLabels {
    return { title: `第${this.data.smallPointCode}关`, notes: [], counters: { label_type: typeLabel(this.data) } };
  }
}

export class UIGoBangEndgameOver extends LevelResult {
  protected readonly challenge = challenge;
}

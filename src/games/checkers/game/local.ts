/*
 * Plays checkers against the computer, as a set of rules for the shared `LocalGame` and a subclass
 * that does the thinking. The state travels as `GameLine` values: each step rebuilds a control
 * from the line, works on it and, after a move, turns it back into a line. An exam differs in how
 * its text is read and in who moves first.
 */
import { Sounds } from '#core/sound/sounds.ts';
import { LocalGame, type LocalRules } from '#play/local/game.ts';
import type { GameLine } from '#play/model/line.ts';
import { outcomeOf } from '#play/model/result.ts';
import type { RoomRule } from '#play/model/room.ts';
import { createCheckersOpponent } from '#play/opponents.ts';
import { otherColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CheckersAILevel, CK_COLOR, DEFAULT_PDN } from '#rules/checkers/model.ts';
import { FCheckersPlayControl, withTurn } from '#rules/checkers/play-control.ts';
import { CHECKERS_COLORS, controlOf, lineOf, readLine, startOf } from '../line.ts';
import { CheckersUtils } from './utils.ts';

const REPLY_MS = 1000;

export const checkersLocalRules: LocalRules = {
  kind: GameKind.checkers,
  colors: CHECKERS_COLORS,
  moveSound: Sounds.piece.chess_move,
  computerName: '枰澜国跳棋童',
  levelNames: {
    [CheckersAILevel.Level_Simple]: '简单',
    [CheckersAILevel.Level_Middle]: '中级',
    [CheckersAILevel.Level_Super]: '特级大师',
  },
  // The computer's wait is part of its thinking, so that it also comes before an opening move.
  pauseMs: { player: 0, computer: 0 },
  savesEveryMove: true,
  read: (text) => readLine(text),

  // A side without a move has lost, so the other colour is returned as the winner. With Black to
  // move on 36 and White on 41 and 47, the result is White.
  outcomeOf(line) {
    const control = controlOf(line);
    return control.getMoves().length > 0 ? outcomeOf(control.checkover()) : otherColor(line.turn);
  },
  // Works on a control rebuilt from the line, so the line passed in stays as it was. A refused
  // move gives a message instead of a line.
  play(line, cmd) {
    const control = controlOf(line);
    return control.addMove(cmd) ? { line: lineOf(control), outcome: outcomeOf(control.checkover()) } : '非法走棋';
  },
};

/** How the computer opponent is named on screen. @public */
export const checkersDataMgr = {
  // An unknown level gives an empty name, so the title below never reads "undefined".
  getDiffcultShowContent: (level: number): string => checkersLocalRules.levelNames[level] ?? '',
  getAITitle: (level: number): string => `人机对弈 ${checkersDataMgr.getDiffcultShowContent(level)}`,
  getAINickName: (): string => checkersLocalRules.computerName,
};

export function newGame(level: number): RoomRule {
  return { level, pgn: DEFAULT_PDN, color: CheckersUtils.randomColor() };
}

/** Draughts against the computer, always on the large board. */
export class FGameCheckersLocal extends LocalGame {
  private readonly opponent = createCheckersOpponent();

  /** In an exam, begun with `initRobot`, the player moves first and need not capture. */
  constructor(private readonly isExam = false) {
    // Replaces nothing but `read`, so that texts read by the base class carry the exam flag too.
    super({ ...checkersLocalRules, read: (text) => readLine(text, { isExam }) });
  }

  /**
   * The exam text is rewritten before the base class reads it, because the turn must already be
   * the player's. A rule without a colour counts as White; outside exams the rule passes through
   * unchanged.
   */
  override initRobot(rule: RoomRule): void {
    const { pgn = '', color = CK_COLOR.WHITE } = rule;
    super.initRobot(this.isExam ? { ...rule, pgn: openedBy(color, readLine(pgn, { isExam: true })) } : rule);
  }

  override restart(): void {
    this.start(newGame(this.level));
  }

  override stop(): void {
    super.stop();
    this.opponent.dispose();
  }

  protected async think(line: GameLine): Promise<string> {
    const { fen, isExam } = startOf(line);
    const question = { fen, isExam, moves: line.moves, depth: this.level };
    // The search and the wait run side by side. A search of 300 ms is answered after 1000 ms, one
    // of 1500 ms after 1500 ms.
    const [cmd] = await Promise.all([this.opponent.ask(question), this.delay(REPLY_MS)]);
    return cmd;
  }

  protected override mayConcede(): boolean {
    return true;
  }

  /**
   * Expects the JSON that `startOf` parses, not a bare FEN, and gives a line without moves.
   */
  protected override lineFrom(start: string): GameLine {
    return lineOf(new FCheckersPlayControl(startOf({ start })));
  }
}

/**
 * Sets the turn of the starting position and then replays the moves on it. Copying the start keeps
 * its board size and exam flag.
 */
function openedBy(color: CK_COLOR, line: GameLine): string {
  const start = startOf(line);
  return new FCheckersPlayControl({ ...start, fen: withTurn(start.fen, color) }, line.moves).getPgnStr();
}

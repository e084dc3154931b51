/*
 * Runs Chinese chess against the computer. The rules object checks one move and hands LocalGame
 * either a refusal text or the extended line, with an outcome or an effect. FGameCCLocal adds the
 * opponent that thinks up replies and decides what a save contains. The line of moves in text,
 * such as H2-E2, is the state they share; positions are derived from it whenever they are needed.
 */
import { Logger } from '#core/log/log.ts';
import { Sounds } from '#core/sound/sounds.ts';
import { DCache, UserCacheType } from '#core/storage/cache.ts';
import { LocalGame, type LocalRules, type Played } from '#play/local/game.ts';
import { svrColor } from '#play/model/colors.ts';
import type { GameLine } from '#play/model/line.ts';
import type { RoomRule } from '#play/model/room.ts';
import { createCChessOpponent } from '#play/opponents.ts';
import { GameKind } from '#protocol/kinds.ts';
import { printBoard } from '#rules/cchess/dump.ts';
import { judge, refusalOf } from '#rules/cchess/judge.ts';
import { CChessDataMgr, CChessLevel } from '#rules/cchess/model.ts';
import { FEN_DEFAULT, iccs2Move, move2Iccs } from '#rules/cchess/notation.ts';
import { thinkingMillis } from '#rules/cchess/question.ts';
import { writeMoves } from '#rules/pgn/writer.ts';
import { CCHESS_COLORS, cchessNotation, effectOf, positionOf, withCmd } from '../line.ts';

const MOVE_PAUSE_MS = 1000;
const LEVELS = [CChessLevel.Level_Simple, CChessLevel.Level_Middle, CChessLevel.Level_Super];

export const cchessLocalRules: LocalRules = {
  kind: GameKind.cchess,
  colors: CCHESS_COLORS,
  moveSound: Sounds.piece.cchess_move,
  computerName: CChessDataMgr.getAINickName(),
  levelNames: Object.fromEntries(LEVELS.map((level) => [level, CChessDataMgr.getDiffcultShowContent(level)])),
  pauseMs: { player: MOVE_PAUSE_MS, computer: MOVE_PAUSE_MS },
  read: (text) => cchessNotation.read(text, {}),

  // A string result means that the move was refused and the line stays as it was.
  play(line, cmd) {
    const pos = positionOf(line);
    const mv = iccs2Move(cmd);
    const refusal = refusalOf(pos, mv);
    if (refusal) return refusal;
    // This must follow the refusal test and precede the verdict: `judge` and `inCheck` below look
    // at the position after the move.
    pos.makeMove(mv);
    const next = withCmd(line, cmd);
    const verdict = judge(pos);
    // A verdict whose winner has no matching side, so that `svrColor` yields nothing, counts as a
    // draw.
    if (verdict) return { line: next, outcome: svrColor(CCHESS_COLORS, verdict.winner) ?? 'draw' };
    return { line: next, effect: effectOf(pos, pos.inCheck()) };
  },
};

/** The unfinished game against the computer, as the rule of the room that resumes it. */
export function getCacheGame(): RoomRule | undefined {
  return DCache.getLocalDataByJson<RoomRule>(UserCacheType.cchessLocalData);
}

/** A record without moves from a puzzle's position, for `initRobot`. */
export const recordFromFen = (fen: string) => `[FEN "${fen}"]`;

export class FGameCCLocal extends LocalGame {
  private readonly opponent = createCChessOpponent();

  constructor(rules = cchessLocalRules) {
    super(rules);
  }

  override stop(): void {
    super.stop();
    // The opponent is created with this game and belongs to it, so it is released when the game
    // stops.
    this.opponent.dispose();
  }

  protected override played(cmd: string): Played | string {
    const played = super.played(cmd);
    // A refused move comes back as text and has no line to print.
    if (typeof played !== 'string') Logger.debug(this, printBoard(positionOf(played.line)));
    return played;
  }

  protected async think({ start, moves }: GameLine): Promise<string> {
    const millis = thinkingMillis(this.level);
    // The opponent receives the starting position and the whole list of moves, not just the
    // present board. The level decides how long it may think.
    return move2Iccs(await this.opponent.ask({ fen: start, moves: moves.map(iccs2Move), millis }));
  }

  protected override savedGame(): object {
    const { moves } = this.line;
    return {
      ...super.savedGame(),
      pgn: writeMoves(moves),
      fen: moves.length ? `${positionOf(this.line).toFen()} - - 0 ${moves.length}` : FEN_DEFAULT,
    };
  }

  protected override lineFrom(start: string): GameLine {
    // A bare FEN is wrapped as a record without moves, so it goes through the same reader as a
    // saved game.
    return this.rules.read(recordFromFen(start));
  }
}

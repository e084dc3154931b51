import type { GameLine } from '#play/model/line.ts';
import type { Notation } from '#play/online/adapter.ts';
import { sideOf } from '#play/stones/board.tsx';
import { otherColor } from '#protocol/game.ts';
import { encodeGobangMove } from '#rules/gobang/gtp.ts';
import { GOBANG_SIZE, GobangColor, type GobangRule, type GobangStone, gobangRuleOf } from '#rules/gobang/model.ts';
import { readGobangMove } from '#rules/gobang/play.ts';
import { colorToSgf } from '#rules/sgf/coords.ts';
import { playsToSgf, playsUpTo, setUpRun } from '#rules/sgf/plays.ts';
import { FSgf } from '#rules/sgf/reader.ts';
import { propertiesToSgf, SGF_HEADER, type SgfProperties } from '#rules/sgf/writer.ts';
import { movesFrom } from '#rules/stones/line.ts';

// A gobang line starts with the root properties of its SGF: the rule, set-up stones and who moves first.

const rootOf = ({ start }: GameLine) => new FSgf(`(;${start})`);

const ruleOf = (record: FSgf): GobangRule => gobangRuleOf(record.getWholeNumber('RL'));

export const ruleOfLine = (line: GameLine): GobangRule => ruleOf(rootOf(line));

export const setUpOfLine = (line: GameLine): GobangStone[] =>
  movesFrom(rootOf(line).analysisGame()?.init).map(({ pt, color }) => ({ pt, color }));

export const playsOfLine = ({ moves }: GameLine): GobangStone[] => moves.flatMap((cmd) => readGobangMove(cmd) ?? []);

/** Set-up stones, then the moves with their passes. */
export const stonesOfLine = (line: GameLine): GobangStone[] => [...setUpOfLine(line), ...playsOfLine(line)];

export function sgfOfLine(line: GameLine, properties: SgfProperties = {}): string {
  return `${SGF_HEADER}${line.start}${propertiesToSgf(properties)}${playsToSgf(playsOfLine(line))})`;
}

/** A puzzle has its rule and its first mover beside its record. */
export function readGobangLine(text: string, puzzle: { rule?: GobangRule; first?: GobangColor } = {}): GameLine {
  const record = new FSgf(text);
  const last = record.analysisGame();
  const setUp = movesFrom(last?.init);
  const first = puzzle.first ?? (record.getCfgAny('PL') === 'W' ? GobangColor.WHITE : GobangColor.BLACK);
  const moves = playsUpTo(last).map(({ color, pt }) => encodeGobangMove(color, pt));
  const start = propertiesToSgf({
    SZ: GOBANG_SIZE,
    RL: puzzle.rule ?? ruleOf(record),
    PL: first === GobangColor.WHITE ? colorToSgf(first) : undefined,
    AB: setUpRun(setUp, GobangColor.BLACK),
    AW: setUpRun(setUp, GobangColor.WHITE),
  });
  const line = { start, moves, turn: moves.length % 2 ? otherColor(sideOf(first)) : sideOf(first), text };
  return { ...line, text: sgfOfLine(line) };
}

export function lineAfter(line: GameLine, { color, pt }: GobangStone): GameLine {
  const longer = { ...line, moves: [...line.moves, encodeGobangMove(color, pt)], turn: otherColor(line.turn) };
  return { ...longer, text: sgfOfLine(longer) };
}

export const gobangNotation: Notation = {
  read: (text) => readGobangLine(text),

  play(line, { cmd }) {
    const stone = readGobangMove(cmd);
    return stone && { line: lineAfter(line, stone) };
  },
};

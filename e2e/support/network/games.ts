import { pointName } from '#play/stones/position.ts';
import type { GameRecord } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import {
  cchessPoint2PgnPoint,
  FEN_PIECE,
  iccs2Move,
  move2Iccs,
  mvpos2CoordPos2,
  START_FEN,
} from '#rules/cchess/notation.ts';
import { F_CCPos } from '#rules/cchess/position.ts';
import { CK_PIECE } from '#rules/checkers/model.ts';
import { FCheckersPlayControl } from '#rules/checkers/play-control.ts';
import { playThrough } from '#rules/chess/record.ts';
import { playOn, readGoRecord, startBoard } from '#rules/go/replay.ts';
import type { Random } from '#rules/opponent.ts';
import { readPgnRecord } from '#rules/pgn/parser.ts';
import { range } from '#rules/range.ts';
import { colorToSign, StoneColor, type StonePoint } from '#rules/stones/model.ts';
import { answerKey } from '#server/testing/sudoku.ts';
import type { Player } from '../../fixtures.ts';
import { enterHall, resign, tapIn, tapPoints } from '../board-game.ts';
import { playStone } from '../go.ts';
import type { Device } from '../stage.ts';
import { enterSudokuHall, giveUp, typeDigit } from '../sudoku.ts';
import { boardViewer, duelDigits, duelViewer, type Viewer } from './views.ts';

/** How one of the six games is entered, played by tapping, and read from the screen. */
export interface OnlineGame extends Viewer {
  name: string;
  /** The board games compare notes with the server every few seconds, and ask for an end that they may have missed. */
  checksItself: boolean;
  enter(player: Player): Promise<void>;
  /** The buttons that lead from the hall to the search for a quick game. */
  search: readonly string[];
  /** Taps any move that the rules allow. */
  move(player: Device, record: GameRecord, random: Random): Promise<void>;
  resign(player: Device): Promise<void>;
}

const WRONG_DIGITS = 0.2;
/** Stones are played near the centre, where they meet. */
const STONE_FIELD = { from: 5, width: 6 };

export function pick<T>(choices: readonly T[], random: Random): T {
  const choice = choices[Math.floor(random() * choices.length)];
  if (choice === undefined) throw new Error('There is nothing to choose from');
  return choice;
}

function cchessPosition(text = ''): F_CCPos {
  const position = new F_CCPos(START_FEN);
  for (const move of readPgnRecord(text).moves) position.makeMove(iccs2Move(move));
  return position;
}

const chessGame = (text = '') => playThrough(readPgnRecord(text).moves);

const stoneName = (size: number) => (stone: { pt: StonePoint; color: StoneColor }) =>
  `${stone.color === StoneColor.BLACK ? 'black' : 'white'}@${pointName(stone.pt, size)}`;

const stonePoints = range(STONE_FIELD.width ** 2).map((index) => ({
  x: STONE_FIELD.from + (index % STONE_FIELD.width),
  y: STONE_FIELD.from + Math.floor(index / STONE_FIELD.width),
}));

function goBoard(text = '') {
  const record = readGoRecord(text);
  return playOn(startBoard(record), record.plays);
}

export function allowedGoPoints(board: ReturnType<typeof goBoard>, color: StoneColor, points: readonly StonePoint[]) {
  return points.filter(({ x, y }) => {
    const { overwrite, suicide, ko } = board.analyzeMove(colorToSign(color), [x, y]);
    return !overwrite && !suicide && !ko;
  });
}

export const cchess: OnlineGame = {
  name: 'cchess',
  checksItself: true,
  enter: (player) => enterHall(player, 'cchess', 'HallCChess'),
  search: ['btn_fast_fight'],
  move: (player, { b }, random) =>
    tapPoints(player, ...move2Iccs(pick(cchessPosition(b).playableMoves(), random)).split('-')),
  resign,
  ...boardViewer((text) =>
    [...cchessPosition(text).squares].flatMap((code, square) =>
      code ? `${FEN_PIECE[code]}@${cchessPoint2PgnPoint(mvpos2CoordPos2(square))}` : [],
    ),
  ),
};

const chess: OnlineGame = {
  name: 'chess',
  checksItself: true,
  enter: (player) => enterHall(player, 'chess', 'ChessHall'),
  search: ['btn_fast_fight'],
  move(player, { b }, random) {
    const moves = chessGame(b).moves({ verbose: true });
    const { from, to } = pick(
      moves.filter(({ san }) => !san.includes('=')),
      random,
    );
    return tapPoints(player, from, to);
  },
  resign,
  ...boardViewer((text) => {
    const game = chessGame(text);
    const squares = [...'abcdefgh'].flatMap((file) => range(8).map((rank) => `${file}${rank + 1}`));
    return squares.flatMap((square) => {
      const piece = game.get(square);
      return piece ? `${piece.color === 'w' ? piece.type.toUpperCase() : piece.type}@${square}` : [];
    });
  }),
};

const checkers: OnlineGame = {
  name: 'checkers',
  checksItself: true,
  enter: (player) => enterHall(player, 'checkers', 'CheckersHall'),
  search: ['btn_fast_fight'],
  async move(player, { b = '' }, random) {
    const moves = FCheckersPlayControl.startData(b).getMoves();
    const { from, to } = pick(moves, random);
    const routes = moves.filter((move) => move.from.square === from.square && move.to.square === to.square);
    // The only move of a position is played by picking its piece up.
    await tapPoints(player, ...(moves.length > 1 ? [from, to] : [from]).map(({ square }) => `${square}`));
    if (routes.length > 1) await player.tap('btn_confirm');
  },
  resign,
  ...boardViewer((text) =>
    FCheckersPlayControl.startData(text)
      .game.getPieces()
      .map(({ piece, square }) => `${CK_PIECE[piece]}@${square}`),
  ),
};

export const go: OnlineGame = {
  name: 'go',
  checksItself: true,
  async enter(player) {
    await player.api.post('api/rank/update', { type: GameKind.go, rank: '10K' });
    await enterHall(player, 'go', 'HallGo');
  },
  search: ['btn_fast_fight', 'btn_ten_minutes'],
  move(player, { b, stp = 0 }, random) {
    const board = goBoard(b);
    const color = stp % 2 ? StoneColor.WHITE : StoneColor.BLACK;
    const allowed = allowedGoPoints(board, color, stonePoints);
    return playStone(player, pointName(pick(allowed, random), board.width));
  },
  async resign(player) {
    await player.tap('btn_give_up');
    await tapIn(player, 'GoGiveUpBox', 'btn_agree');
  },
  ...boardViewer((text) => {
    const board = goBoard(text);
    const stones = board.getBoard().points.filter(({ color }) => color !== StoneColor.EMPTY);
    return stones.map(stoneName(board.width));
  }),
};

const gobang: OnlineGame = {
  name: 'gobang',
  checksItself: true,
  enter: (player) => enterHall(player, 'gobang', 'GoBangHall'),
  search: ['btn_fast_fight'],
  move(player, { b = '' }, random) {
    const { plays, size } = readGoRecord(b);
    const free = stonePoints.filter(({ x, y }) => !plays.some(({ pt }) => pt.x === x && pt.y === y));
    return playStone(player, pointName(pick(free, random), size));
  },
  resign,
  ...boardViewer((text) => {
    const { plays, size } = readGoRecord(text);
    return plays.map(stoneName(size));
  }),
};

const sudoku: OnlineGame = {
  name: 'sudoku',
  checksItself: false,
  enter: enterSudokuHall,
  search: ['btn_fast_fight', 'btn_random'],
  move(player, record, random) {
    const { right, wrong } = answerKey(duelDigits(record).join(''));
    return typeDigit(player, pick(random() < WRONG_DIGITS ? wrong : right, random));
  },
  resign: giveUp,
  ...duelViewer,
};

export const ONLINE_GAMES = [cchess, chess, go, gobang, checkers, sudoku];

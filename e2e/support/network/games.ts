/*
 * Describes for each game how a page is led into it, makes a move and resigns, and how the
 * server's record is turned into the names of the pieces on the board. Moves are chosen from that
 * record, not from the screen, and then tapped on the page. The names are compared as text with
 * what the page shows, so both have to spell pieces and points alike. A viewer from `views.ts`
 * completes each entry.
 */
import { pointName } from '#play/stones/position.ts';
import type { GameRecord } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { cchessPoint2PgnPoint, FEN_PIECE, mvpos2CoordPos2 } from '#rules/cchess/notation.ts';
import { CK_PIECE } from '#rules/checkers/model.ts';
import { FCheckersPlayControl } from '#rules/checkers/play-control.ts';
import { readGoRecord } from '#rules/go/replay.ts';
import type { Random } from '#rules/opponent.ts';
import { range } from '#rules/range.ts';
import { StoneColor, type StonePoint } from '#rules/stones/model.ts';
import { answerKey } from '#server/testing/sudoku.ts';
import { anyMove, cchessPosition, chessGame, goBoard, pick } from '../../../local/simulation/moves.ts';
import type { Player } from '../../fixtures.ts';
import { enterHall, expectOwnTurn, resign, tapPoints } from '../board-game.ts';
import type { Device } from '../stage.ts';
import { tapIn } from '../steps.ts';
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
  /**
   * Only the taps; `Bout.resign` then waits until the server has ended the game.
   */
  resign(player: Device): Promise<void>;
}

/**
 * The share of sudoku moves that are wrong on purpose: a draw of 0.13 types a wrong digit, one of
 * 0.2 a right one.
 */
const WRONG_DIGITS = 0.2;

/**
 * Any colour but black is called white, so empty points have to be filtered out beforehand.
 */
const stoneName = (size: number) => (stone: { pt: StonePoint; color: StoneColor }) =>
  `${stone.color === StoneColor.BLACK ? 'black' : 'white'}@${pointName(stone.pt, size)}`;

/** Taps any move that the rules allow. */
const moveIn =
  (kind: keyof typeof anyMove) =>
  async (player: Device, record: GameRecord, random: Random): Promise<void> => {
    const { points, confirm } = anyMove[kind](record, random);
    // Other moves are tapped without this check. If no MOVE leaves the page, `Bout.move` tries
    // again with a newly chosen one.
    if (confirm === 'btn_pad_confirm') await expectOwnTurn(player);
    await tapPoints(player, ...points);
    if (confirm) await player.tap(confirm);
  };

/**
 * The club table spreads this entry, so a change here reaches it too. In the position, an empty
 * square has code 0 and yields an empty list, which `flatMap` drops.
 */
export const cchess: OnlineGame = {
  name: 'cchess',
  checksItself: true,
  enter: (player) => enterHall(player, 'cchess', 'HallCChess'),
  search: ['btn_fast_fight'],
  move: moveIn(GameKind.cchess),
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
  move: moveIn(GameKind.chess),
  resign,
  ...boardViewer((text) => {
    const game = chessGame(text);
    const squares = [...'abcdefgh'].flatMap((file) => range(8).map((rank) => `${file}${rank + 1}`));
    return squares.flatMap((square) => {
      const piece = game.get(square);
      // The case of the letter carries the colour: a white knight on g1 is "N@g1", a black one on
      // g8 "n@g8".
      return piece ? `${piece.color === 'w' ? piece.type.toUpperCase() : piece.type}@${square}` : [];
    });
  }),
};

const checkers: OnlineGame = {
  name: 'checkers',
  checksItself: true,
  enter: (player) => enterHall(player, 'checkers', 'CheckersHall'),
  search: ['btn_fast_fight'],
  move: moveIn(GameKind.checkers),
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
    // Both sides come through here, so they enter the hall with the same rank.
    await player.api.post('api/rank/update', { type: GameKind.go, rank: '10K' });
    await enterHall(player, 'go', 'HallGo');
  },
  search: ['btn_fast_fight', 'btn_ten_minutes'],
  move: moveIn(GameKind.go),
  // Go asks for confirmation in a box of its own, so the shared `resign` does not serve.
  async resign(player) {
    await player.tap('btn_give_up');
    await tapIn(player, 'GoGiveUpBox', 'btn_agree');
  },
  ...boardViewer((text) => {
    const board = goBoard(text);
    // The board lists its empty points too, and `stoneName` would call them white.
    const stones = board.getBoard().points.filter(({ color }) => color !== StoneColor.EMPTY);
    return stones.map(stoneName(board.width));
  }),
};

const gobang: OnlineGame = {
  name: 'gobang',
  checksItself: true,
  enter: (player) => enterHall(player, 'gobang', 'GoBangHall'),
  search: ['btn_fast_fight'],
  move: moveIn(GameKind.gobang),
  resign,
  ...boardViewer((text) => {
    // In gobang no stone is ever captured, so the list of plays is also the position. Go needs the
    // board, from which captured stones are gone.
    const { plays, size } = readGoRecord(text);
    return plays.map(stoneName(size));
  }),
};

/**
 * As it does not check itself, `faultsOf` spares it the lost and late moves, and a side that
 * misses the end is expected to see the review.
 */
const sudoku: OnlineGame = {
  name: 'sudoku',
  checksItself: false,
  enter: enterSudokuHall,
  search: ['btn_fast_fight', 'btn_random'],
  move(player, record, random) {
    // The key is worked out from the givens and the digits of both sides together, with 0 for a
    // blank, so cells that either has filled count as filled.
    const { right, wrong } = answerKey(duelDigits(record).join(''));
    return typeDigit(player, pick(random() < WRONG_DIGITS ? wrong : right, random));
  },
  resign: giveUp,
  ...duelViewer,
};

/**
 * The club table is not among them: it imports `cchess` from here and starts from seats, with
 * pairings and rematches of its own.
 */
export const ONLINE_GAMES = [cchess, chess, go, gobang, checkers, sudoku];

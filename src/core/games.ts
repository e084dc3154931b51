import { GameKind, isPlayableKind, PLAYABLE_KINDS, type PlayableKind } from '#protocol/kinds.ts';
import type { PlayerProps } from '#protocol/replies/player.ts';
import type { D_User } from './user.ts';

interface GameFacts {
  /** The game's word in folder names, art keys and music names. */
  key: string;
  name: string;
  /** The registry name of its hall, and that hall's number in `DUser.loadedFlag`. */
  hall: string;
  hallGroup: number;
  rankField: keyof D_User;
  piecesField: keyof D_User;
  boardField: keyof D_User;
  /** The keys of the equipped styles in the `props` of the server's player record. */
  piecesProp: keyof PlayerProps;
  boardProp: keyof PlayerProps;
  /** How many half-moves run on the opening time. */
  openingMoves: number;
  /** Where the unfinished game against the computer (uid scope) and endgame level (native scope) are kept. */
  localGameKey: string | undefined;
  endgameKey: string | undefined;
  /** The life points that its levels cost, if any. */
  hpField: keyof D_User | undefined;
}

/** What differs between the games outside their own folders. The irregular spellings are stored or sent as they are. */
export const GAMES = {
  [GameKind.go]: {
    key: 'go',
    name: '围棋',
    hall: 'HallGo',
    hallGroup: 1,
    rankField: 'goRank',
    piecesField: 'goPieces',
    boardField: 'goBoard',
    piecesProp: 'goPiectNum',
    boardProp: 'goBoardNum',
    openingMoves: 2,
    localGameKey: 'goLocalData',
    endgameKey: undefined,
    hpField: undefined,
  },
  [GameKind.cchess]: {
    key: 'cchess',
    name: '象棋',
    hall: 'HallCChess',
    hallGroup: 2,
    rankField: 'cnchessRank',
    piecesField: 'cchessPieces',
    boardField: 'cchessBoard',
    piecesProp: 'cnchessPiectNum',
    boardProp: 'cnchessBoardNum',
    openingMoves: 6,
    localGameKey: 'cchessLocalData',
    endgameKey: 'CChessEndgameInformation',
    hpField: 'cchessHp',
  },
  [GameKind.chess]: {
    key: 'chess',
    name: '国际象棋',
    hall: 'ChessHall',
    hallGroup: 3,
    rankField: 'chessRank',
    piecesField: 'chessPieces',
    boardField: 'chessBoard',
    piecesProp: 'chessPiectNum',
    boardProp: 'chessBoardNum',
    openingMoves: 6,
    localGameKey: 'chessLocalData',
    endgameKey: 'ChessEndgameInformation',
    hpField: 'chessHp',
  },
  [GameKind.checkers]: {
    key: 'checkers',
    name: '国际跳棋',
    hall: 'CheckersHall',
    hallGroup: 7,
    rankField: 'checkersRank',
    piecesField: 'checkersPieces',
    boardField: 'checkersBoard',
    piecesProp: 'checkersPiectNum',
    boardProp: 'checkersBoardNum',
    openingMoves: 6,
    localGameKey: 'checkersLocalData',
    endgameKey: 'CheckesEndgameInformation',
    hpField: 'checkHp',
  },
  [GameKind.gobang]: {
    key: 'gobang',
    name: '五子棋',
    hall: 'GoBangHall',
    hallGroup: 8,
    rankField: 'gobangRank',
    piecesField: 'gobangPieces',
    boardField: 'gobangBoard',
    piecesProp: 'gobangPiectNum',
    boardProp: 'gobangBoardNum',
    openingMoves: 9,
    localGameKey: 'gobangLocalData',
    endgameKey: 'GobangEndgameInformation',
    hpField: 'goBangHp',
  },
  [GameKind.sudoku]: {
    key: 'sudoku',
    name: '数独',
    hall: 'SudokuHall',
    hallGroup: 9,
    rankField: 'sudokuRank',
    piecesField: 'sudokuPieces',
    boardField: 'sudokuBoard',
    piecesProp: 'sudokuPiectNum',
    boardProp: 'sudokuBoardNum',
    openingMoves: 0,
    localGameKey: undefined,
    endgameKey: undefined,
    hpField: undefined,
  },
} as const satisfies Record<PlayableKind, GameFacts>;

export type GameInfo = (typeof GAMES)[PlayableKind];

export function gameOf(kind: number | undefined): GameInfo | undefined {
  return isPlayableKind(kind) ? GAMES[kind] : undefined;
}

export function gameName(kind: number | undefined, fallback = ''): string {
  return gameOf(kind)?.name ?? fallback;
}

export function gameKindOfName(name: string): GameKind {
  return PLAYABLE_KINDS.find((kind) => GAMES[kind].name === name) ?? GameKind.unknown;
}

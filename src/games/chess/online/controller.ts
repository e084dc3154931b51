/*
 * Fits the shared online controller to chess. The adapter joins the chess notation, the screen
 * names and the behaviour switches in one constant, and ICChess passes it to its base without
 * adding logic.
 */
import { Sounds } from '#core/sound/sounds.ts';
import type { GameAdapter } from '#play/online/adapter.ts';
import { CGameOnline } from '#play/online/controller.ts';
import { FULL_WIDTH_INVITATION } from '#play/online/room-rules.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { uiCreateGroup } from '#ui/layers.ts';
import { chessNotation } from '../line.ts';

/**
 * Screens are given by registered name; ChessCreateRoomSuccess and UIChessConfirmJoin come from
 * the hall's registration. A key written below the spread invitation settings wins over one of the
 * same name.
 */
export const chessAdapter: GameAdapter = {
  kind: GameKind.chess,
  notation: chessNotation,
  screens: {
    group: uiCreateGroup.chess,
    game: 'ChessGame',
    result: 'ChessResult',
    roomCreated: 'ChessCreateRoomSuccess',
    confirmJoin: 'UIChessConfirmJoin',
    drawOffer: 'ChessSummationApply',
  },
  moveSound: Sounds.piece.chess_move,
  ...FULL_WIDTH_INVITATION,
  afterRefusedRematch: 'watch',
  secondGameDisplaces: false,
  relays: 'none',
  refetchesOutOfStep: true,
  closesGoneRoom: true,
  leavesRefusedMatch: true,
  unnamedColor: ServerColor.Black,
  showsMoveMessage: false,
  masksRefereeWait: true,
  rewardsAgreedDraw: false,
  countsLateWatchers: true,
  keepsCreatedRooms: false,
  creatorAnswers: false,
  followsPartner: false,
};

/** One room of online chess. */
export class ICChess extends CGameOnline {
  constructor() {
    super(chessAdapter);
  }
}

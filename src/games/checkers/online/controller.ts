/*
 * Sets up online draughts as a variant of the common online game. The adapter gives the shared
 * controller its notation, screens, sound and rule switches, while the class adds only the drawing
 * of the opening. That drawing hears the same messages as the controller and is tied to its life.
 */
import { Sounds } from '#core/sound/sounds.ts';
import type { GameAdapter } from '#play/online/adapter.ts';
import { CGameOnline } from '#play/online/controller.ts';
import { FULL_WIDTH_INVITATION } from '#play/online/room-rules.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { uiCreateGroup } from '#ui/layers.ts';
import { checkersNotation } from '../line.ts';
import { DrawLots } from '../lots/draw-lots.ts';

export const checkersAdapter: GameAdapter = {
  kind: GameKind.checkers,
  notation: checkersNotation,
  screens: {
    group: uiCreateGroup.checkers,
    game: 'CheckersGame',
    result: 'CheckersResult',
    roomCreated: 'CheckersCreateRoomSuccess',
    confirmJoin: 'UICheckersConfirmJoin',
    drawOffer: 'ChessSummationApply',
    interval: 'UICheckersHalf',
  },
  moveSound: Sounds.piece.chess_move,
  ...FULL_WIDTH_INVITATION,
  afterRefusedRematch: 'watch',
  secondGameDisplaces: true,
  relays: 'none',
  refetchesOutOfStep: true,
  closesGoneRoom: true,
  leavesRefusedMatch: true,
  unnamedColor: ServerColor.Black,
  showsMoveMessage: false,
  masksRefereeWait: false,
  rewardsAgreedDraw: true,
  countsLateWatchers: false,
  keepsCreatedRooms: false,
  creatorAnswers: false,
  followsPartner: true,
};

/** One room of online draughts, on either board. */
export class CCheckers extends CGameOnline {
  /**
   * Set only after the base constructor has returned, so addEvent must not be called from there.
   */
  readonly lots = new DrawLots(this);

  constructor() {
    super(checkersAdapter);
  }

  protected override addEvent(): void {
    // DrawLots compares a record's id with the game's, so the base must have taken the record
    // first, or the request would be dropped.
    super.addEvent();
    this.lots.start();
  }
}

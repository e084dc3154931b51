import { Sounds } from '#core/sounds.ts';
import { getTimeDes } from '#play/model/game.ts';
import type { GameAdapter } from '#play/online/adapter.ts';
import { CGameOnline } from '#play/online/controller.ts';
import { stepTimeRules } from '#play/online/room-rules.ts';
import type { DGameEnd } from '#protocol/game.ts';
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
  inviterName: (name, rank) => `${name}（${rank}）`,
  roomRules: ({ tm, st, pst }) => [`局时：${getTimeDes(tm)}`, ...stepTimeRules({ st, pst })],
  afterRefusedRematch: 'watch',
};

/** One room of online draughts, on either board. */
export class CCheckers extends CGameOnline {
  readonly lots = new DrawLots(this);

  constructor() {
    super(checkersAdapter);
  }

  protected override addEvent(): void {
    super.addEvent();
    this.lots.start();
  }

  /** Here an agreed draw earns the first-game reward like any other end. */
  protected override conclude(end: DGameEnd): void {
    super.conclude(end, false);
  }
}

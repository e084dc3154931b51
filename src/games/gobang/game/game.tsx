/*
 * Puts a gobang game on the shared board-game screen: `FACE` connects the online side, and an
 * `FGoBangLocal` plays against the computer. The overrides add what gobang needs beyond that. One
 * `UIGobangBoard` is shared by the line board, the confirm pad and the touch on the ground, so a
 * choice pending on it is the same for them. The opening of the online game decides when moves are
 * held back and which extra buttons the bar gets.
 */
import { ArrowLeftRight, ListOrdered } from 'lucide-preact';
import type { DGame } from '#play/model/game.ts';
import { DRoom } from '#play/model/room.ts';
import type { BoardView, GameFace } from '#play/screen/face.ts';
import { UIBoardGame } from '#play/screen/game-screen.tsx';
import { byoyomiRuleLines } from '#play/screen/game-text.ts';
import type { GameAction } from '#play/screen/layout.tsx';
import { ConfirmPad } from '#play/stones/confirm-pad.tsx';
import { BgmType, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIGobangBoard } from '../board/gobang-board.ts';
import { gobangAdapter } from '../online/adapter.ts';
import { CGoBang } from '../online/controller.ts';
import { LineBoard } from './line-board.tsx';
import { FGoBangLocal } from './local.ts';

const FACE: GameFace<CGoBang> = {
  adapter: gobangAdapter,
  controller: CGoBang,
  music: BgmType.gobang,
  chatSwitch: 'go',
  boardAspect: 1,
  canUndo: false,
  showsColors: true,
  shareTitle: '【枰澜平台】我在枰澜邀请你来观战',
  seatStatus: ({ online }) => (online === false ? '离线' : undefined),
  marksTurn: { computer: false, eleBoard: false },
  showsWaitingPlayers: true,
  competitionChat: { secondGame: true, review: true },
  appeal: 'afterCompetition',
};

const CONFIRM_CAPTIONS = { move: '落子', hit: '打点', pick: '选定' };

export class UIGoBangGame extends UIBoardGame<CGoBang> {
  private readonly stones = new UIGobangBoard();

  constructor() {
    super(FACE, new FGoBangLocal());
  }

  /**
   * The board object is made once with the screen, so a choice still open on it is dropped before
   * the base class goes on loading.
   */
  override onLoadCompleted(): void {
    this.stones.hideChoice();
    super.onLoadCompleted();
  }

  protected board(view: BoardView) {
    const { game } = this;
    // With ten moves in the view and `currentStep` 10 the opening is handed on. After stepping
    // back to move 7 it is undefined, so old positions get no frame and no candidates.
    const isLive = game?.currentColor !== undefined && view.line.moves.length === game.currentStep;
    return <LineBoard board={this.stones} view={view} opening={isLive ? game.opening : undefined} />;
  }

  protected openSettings(): void {
    uicenter.show('GoSetting', UILayer.dialog, { group: this.group });
  }

  protected openProfile(data: { id: string; visitId: string }): void {
    uicenter.show('GoBangPersonalMessage', UILayer.dialog, { data, group: this.group });
  }

  protected override boardView(): BoardView {
    const view = super.boardView();
    // This narrows what the base class allows and cannot widen it. Without an online game both
    // parts are undefined and the base answer stands.
    const isHeld = this.game?.awaitsEcho || this.game?.opening.stage === 'count';
    return { ...view, canMove: view.canMove && !isHeld };
  }

  protected override onGroundTouch(): void {
    this.stones.hideChoice();
  }

  protected override ruleLines(record: DGame): string[] {
    return byoyomiRuleLines(record, '第一回合');
  }

  /** A resumed game had its own level and colour; the next has those chosen in the hall. */
  protected override restartLocal(): void {
    this.local.start(DRoom.rule ?? {});
  }

  protected override menu(): GameAction[] {
    // Stays undefined without an online game, so the draw button is then not disabled from here.
    const disabled = this.game && !this.game.canOfferDraw;
    return super.menu().map((row) => (row.name === 'btn_peace' ? { ...row, disabled } : row));
  }

  protected override barButtons(): GameAction[] {
    const opening = this.game?.opening;
    const swap = { name: 'btn_change', icon: ArrowLeftRight, label: '交换', onTap: () => opening?.swap() };
    // The back key closes the count dialog without an answer.
    const count = { name: 'btn_hit_count', icon: ListOrdered, label: '打点数目', onTap: () => opening?.askCount() };
    return [...(opening?.canSwap ? [swap] : []), ...(opening?.task === 'count' ? [count] : []), ...super.barButtons()];
  }

  protected override bar() {
    const { stones } = this;
    return (
      <>
        <ConfirmPad board={stones} caption={CONFIRM_CAPTIONS[stones.mode]} />
        {super.bar()}
      </>
    );
  }
}

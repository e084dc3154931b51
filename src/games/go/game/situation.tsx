/*
 * Shows an estimate of the position and, in quick online games, sells it. `startLocal` or `start`
 * connects one game: its 'estimated' event puts points on the board, and `render` adds the figures
 * above them. The button exists only while `left` holds a number, which `refresh` fetches from the
 * server. A tap runs `ask`, which renews that number, checks for a free estimate, an owed one or a
 * kit, and then calls for the estimate; the points arrive later through the event.
 */
import { ScanEye } from 'lucide-preact';
import { stageBus, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { DKit } from '#play/gifts/requests.ts';
import type { GameLine } from '#play/model/line.ts';
import type { GameAction } from '#play/screen/layout.tsx';
import { ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { DMallSignScene } from '#protocol/spending.ts';
import { HeadGameTag } from '#ui/art/head-tag.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { UIGoBoard } from '../board/go-board.ts';
import { DTerritoryCfg } from '../estimates.ts';
import { GoDataMgr } from '../labels.ts';
import type { FGameGoLocal } from '../local/game.ts';
import type { CGo } from '../online/controller.ts';
import css from './game.module.css';

interface Figures {
  /** A result text. */
  lead: string | undefined;
  players: { getColorName(color: ServerColor): string };
}

/** An estimate on the board and its figures above it; in a quick game, also its button and what it costs. */
export class Situation {
  /** Free estimates left; none where the game offers no estimates. */
  @observable private left: number | undefined = undefined;
  private game: CGo | undefined;
  /**
   * A function, so that `render` reads the result text as it stands at that moment; when the game
   * starts there may be none yet.
   */
  private figures: (() => Figures) | undefined;

  constructor(
    private readonly owner: Owner,
    private readonly board: UIGoBoard,
  ) {}

  /** The phone's engine makes the estimates. */
  startLocal(local: FGameGoLocal): void {
    const { owner, board } = this;
    // Without an online game, `ask` has nothing to call, and `left` stays undefined, so no button
    // is offered.
    this.game = undefined;
    this.figures = () => ({ lead: local.territoryData?.r, players: local });
    owner.onRelease(() => board.hideInfluence());
    owner.listen(local.boardEvents, 'estimated', (points) => board.showInfluence(points));
    owner.listen(local.boardEvents, 'influenceHidden', () => board.hideInfluence());
  }

  start(game: CGo): void {
    const { owner, board } = this;
    this.game = game;
    this.figures = () => ({ lead: game.territory.territoryData?.r, players: game });
    // Clearing `left` takes the button away together with the game it belonged to.
    owner.onRelease(() => {
      this.left = undefined;
      board.hideInfluence();
    });
    game.territory.hearAnswers(owner);
    owner.listen(game.boardEvents, 'estimated', (points) => board.showInfluence(points));
    // Other games stop here: they still show estimates that arrive, but their `left` is never
    // fetched and so they have no button.
    if (game.gameInfo?.gt !== GameGt.FAST || game.isEleGame) return;
    owner.listen(stageBus, UI_EVENT.DTERRITORY_CALL, () => void this.refresh());
    void this.refresh();
  }

  /** `studied` is the reviewed or tried line, if the board shows one. */
  buttons(studied: () => GameLine | undefined): GameAction[] {
    if (this.left === undefined) return [];
    const shown = this.board.isShowInfluence;
    const onTap = () => (shown ? this.board.hideInfluence() : this.ask(studied));
    // A count below zero is shown as 0.
    const badge = Math.max(0, this.left);
    return [{ name: 'btn_situation', icon: ScanEye, label: shown ? '关闭形势' : '形势', badge, onTap }];
  }

  /**
   * A failed request leaves the old count and its button in place, while 'closed' removes both.
   * Both return undefined, which makes `ask` stop.
   */
  private async refresh(): Promise<number | undefined> {
    const left = await DTerritoryCfg.reqDTerri(this.owner);
    if (left === undefined) return undefined;
    this.left = left === 'closed' ? undefined : left;
    return this.left;
  }

  private async ask(studied: () => GameLine | undefined): Promise<void> {
    // The count on the button may be old, so it is fetched again, with the screen locked, before
    // anything is spent.
    const left = await uicenter.lockWhile(this.owner, this.refresh());
    const territory = this.game?.territory;
    if (left === undefined || !territory) return;
    // The order saves requests and kits: a free estimate comes first, then one owed for this line,
    // and only if both fail is the server asked about kits.
    if (left > 0 || territory.isOwed(studied()) || (await this.hasKit())) territory.territoryCall(studied());
  }

  /**
   * A failed request counts as having no kit. With none left the shop opens and the answer is
   * still false, so after buying the player has to tap again.
   */
  private async hasKit(): Promise<boolean> {
    const kits = await uicenter.lockWhile(this.owner, DKit.reqKitCnt());
    if (!kits.ok) return false;
    if (kits.data.count > 0) return true;
    uicenter.show('UIBuyKit', UILayer.dialog, { data: { kind: GameKind.go, scene: DMallSignScene.SITUATION } });
    return false;
  }

  render() {
    const { board } = this;
    const { lead, players } = this.figures?.() ?? {};
    // Three things must be there: the points on the board, a connected game and a result text.
    if (!board.isShowInfluence || !players || lead === undefined) return null;
    const side = (name: string, color: ServerColor, taken: number) => (
      <div class={css.side}>
        <HeadGameTag kind={GameKind.go} color={color} size={40} />
        <span data-name={`label_${name}_name`}>{players.getColorName(color)}</span>
        <small data-name={`label_${name}`}>{`提${taken}子`}</small>
      </div>
    );
    return (
      <div class={css.situation} data-name="box_satuation">
        {side('left', ServerColor.Black, board.captureInfo.black)}
        <b data-name="label_result">{lead === '0' ? '棋逢对手' : GoDataMgr.getTerrDesc(lead)}</b>
        {side('right', ServerColor.White, board.captureInfo.white)}
      </div>
    );
  }
}

import { batch } from '@preact/signals';
import { observable } from '#engine/observable.ts';
import { CSocket } from '#net/socket/socket.ts';
import { type DGame, recordText } from '#play/model/game.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { type HitCount, type HitPoints, otherColor, ServerColor } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import { encodeGobangMove } from '#rules/gobang/gtp.ts';
import { GOBANG_TERMS, GobangColor, GobangRule, gobangRuleOf } from '#rules/gobang/model.ts';
import { type Stage, stageOf } from '#rules/gobang/opening.ts';
import { getCfg } from '#rules/gobang/record.ts';
import { FSgf } from '#rules/sgf/reader.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { CGoBang } from './controller.ts';

/** The competition opening. Its state is all in the record, so a player who comes back finds it as it was. */
export class Opening {
  @observable private rule = GobangRule.public;
  /** How many fifth-move candidates black has declared, and their text once they are placed. */
  @observable hitCount: number | undefined = undefined;
  @observable hitCountStr: string | undefined = undefined;
  /** The swap is no longer open. */
  @observable private changeover = true;

  constructor(private readonly game: CGoBang) {}

  get stage(): Stage {
    const done = { count: this.hitCount, candidates: this.hitCountStr };
    return this.checkIsMatchRule() ? stageOf(this.game.currentStep, done) : 'play';
  }

  /** The step that the user has to take now. */
  get task(): Stage | undefined {
    return this.game.isSelfTurn() ? this.stage : undefined;
  }

  get canSwap(): boolean {
    return this.task === 'fourth' && !this.changeover;
  }

  checkIsMatchRule(): boolean {
    return GOBANG_TERMS[this.rule].opening;
  }

  start(): void {
    const { game } = this;
    this.read({});
    game.hearOwn(GameOp.HIT_COUNT, (body) => body && this.onHitCount(body));
    game.hearOwn(GameOp.GOBANG_CHANGE, () => this.onGobangChange());
    game.hear(GameOp.HIT_POINT, (body, message) => game.checkGame(message) && this.onHitPoints(message, body));
  }

  read(record: DGame): void {
    const { rl, bh, ht, ch } = getCfg(new FSgf(recordText(record)));
    this.rule = gobangRuleOf(rl);
    this.hitCount = bh;
    this.hitCountStr = ht === '-' ? undefined : ht;
    this.changeover = ch;
  }

  /** Tells the user what the opening wants of him. */
  prompt(): void {
    const { task, hitCount } = this;
    const dot = this.game.gameInfo?.dot;
    if (task === 'count') this.askCount();
    else uicenter.removeUI('GoBangHitCount');
    if (task === 'candidates') uicenter.createWaitBox(dot ? `该赛事为五打${dot}手,请落${dot}子` : `请打${hitCount}子`);
    if (task === 'pick') uicenter.createWaitBox('请选择黑方打的子');
    if (this.canSwap) uicenter.createWaitBox(`对方申明第五手打点数目为${hitCount}`);
  }

  /** An open dialog keeps the number that the player has chosen. */
  askCount(): void {
    const { gameId, gameInfo, adapter } = this.game;
    const dot = gameInfo?.dot;
    if (uicenter.checkShowUI('GoBangHitCount')) return;
    if (dot) uicenter.createWaitBox(`该赛事指定为五打${dot}手`);
    uicenter.show('GoBangHitCount', UILayer.dialog, { data: { gameId, dot }, group: adapter.screens.group });
  }

  swap(): void {
    if (this.game.gameId) CSocket.reqChange(this.game.gameId);
  }

  hitPoint(text: string): void {
    const { game } = this;
    if (!game.gameId) return;
    game.awaitsEcho = true;
    CSocket.reqHitPoint(game.gameId, text);
  }

  /** White's pick becomes black's fifth stone. */
  selecthitPoint(x: number, y: number): void {
    this.game.sendMove({ cmd: encodeGobangMove(GobangColor.BLACK, { x, y }) });
  }

  // A repeated message changes nothing: another swap would give each player the other's stones.

  private onHitCount(body: HitCount): void {
    if (this.stage !== 'count') return;
    this.handOver(body, () => (this.hitCount = body.hitCount));
  }

  private onHitPoints(message: DGameResp, body: HitPoints | undefined): void {
    const { game } = this;
    batch(() => {
      game.awaitsEcho = false;
      if (game.checkCode(message) && body && this.stage === 'candidates')
        this.handOver(body, () => (this.hitCountStr = body.dotPosition));
    });
  }

  private onGobangChange(): void {
    if (this.changeover) return;
    const { clocks, seats } = this.game;
    batch(() => {
      clocks.endTurn(undefined, {});
      for (const { player } of [seats.top, seats.bottom]) if (player?.c !== undefined) player.c = otherColor(player.c);
      this.changeover = true;
    });
    uicenter.createWaitBox(`黑白交换,您执${seats.bottom.color === ServerColor.White ? '白' : '黑'}`);
  }

  /** Black ends his turn without a move. */
  private handOver(body: HitCount | HitPoints, change: () => void): void {
    const { clocks, seats } = this.game;
    batch(() => {
      clocks.endTurn(seats.ofColor(ServerColor.Black)?.player, body.moveJson ?? body);
      change();
    });
    this.prompt();
  }
}

/*
 * Runs one online gobang game on top of StonesOnline. A full game record enters through
 * `onGameChanged`, which refills the draw counts and the opening's state; single moves enter
 * through `onMove`, and each `moved` event then prompts for the next step of the opening. The
 * opening's stage is shared state: it decides whose turn it is, whether a pass is allowed and
 * whether the clock changes sides. An agreed draw is also written to the local cache.
 */
import { DCache } from '#core/storage/cache.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { localColor } from '#play/model/colors.ts';
import { type DGame, playerIdOf } from '#play/model/game.ts';
import { STONE_COLORS, sideOf } from '#play/stones/board.tsx';
import { HOLD_SECONDS, recordHead, StonesOnline, tellOfPass } from '#play/stones/online.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { type DGameEnd, type DGameMove, ServerColor } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import { encodeGobangMove } from '#rules/gobang/gtp.ts';
import { ACTOR } from '#rules/gobang/opening.ts';
import { NO_EARLY_PASS } from '#rules/gobang/play.ts';
import { stonesToSgf } from '#rules/sgf/plays.ts';
import { propertiesToSgf, SGF_HEADER } from '#rules/sgf/writer.ts';
import { NO_POINT } from '#rules/stones/model.ts';
import { uicenter } from '#ui/uicenter.ts';
import { playsOfLine } from '../line.ts';
import { gobangAdapter } from './adapter.ts';
import { Opening } from './opening.ts';

/** One room of online gobang. */
export class CGoBang extends StonesOnline {
  readonly opening = new Opening(this);
  /** Draw offers made in this game by the user and by his opponent. */
  @observable curDrawNum = 0;
  @observable otherDrawNum = 0;
  /** Whose draw offer stands: told twice, it still counts once. */
  private drawOfferBy: string | undefined;

  constructor() {
    super(gobangAdapter);
  }

  /**
   * The user may run ahead of his opponent by one offer and still make another. At 1 against 0 the
   * test is 1 <= 1 and allows it; at 2 against 0 it is 2 <= 1 and refuses until the opponent
   * offers too.
   */
  get canOfferDraw(): boolean {
    return this.curDrawNum <= this.otherDrawNum + 1;
  }

  /**
   * A pass is sent as a move with no point. It needs the `play` stage; earlier the user only gets
   * a message.
   */
  passCall(): void {
    const color = localColor(STONE_COLORS, this.seats.bottom.color);
    if (this.opening.stage === 'play') this.sendMove({ cmd: encodeGobangMove(color, NO_POINT) });
    else uicenter.createWaitBox(NO_EARLY_PASS);
  }

  override finish(end: DGameEnd, { agreed = false } = {}): void {
    if (agreed) this.saveGame(end.rs);
    super.finish(end, { agreed });
  }

  protected override addEvent(): void {
    super.addEvent();
    this.opening.start();
    this.listen(this.events, 'moved', (move) => {
      tellOfPass(this, move);
      this.opening.prompt();
    });
    this.hear(GameOp.DRAW, (_, message) => {
      if (!this.checkGame(message) || message.code !== GameRespCode.SUCCESS) return;
      if (this.drawOfferBy === message.from_id) return;
      this.drawOfferBy = message.from_id;
      if (this.isFromSelf(message)) this.curDrawNum++;
      else this.otherDrawNum++;
    });
    // The standing offer ends here, so that the next one counts even if the same player makes it.
    this.hear(GameOp.CNF_DRAW, () => (this.drawOfferBy = undefined));
  }

  protected override sideToMove(): ServerColor {
    // The order of stones does not always tell who acts. After black, white, black the line has
    // white to move, yet black must first declare his count, so the stage's actor takes precedence
    // where there is one.
    const actor = ACTOR[this.opening.stage];
    return actor ? sideOf(actor) : this.line.turn;
  }

  protected override onGameChanged(game: DGame): void {
    super.onGameChanged(game);
    this.drawOfferBy = undefined;
    // The record's counts replace the local ones, so the limit on offers survives a reload. A
    // player without `draw` counts as zero.
    for (const player of game.pp ?? []) {
      if (playerIdOf(player) === DUser.playerId) this.curDrawNum = player.draw ?? 0;
      else this.otherDrawNum = player.draw ?? 0;
    }
    // Reading comes before prompting, because the task and the numbers in the messages derive from
    // the fields that are read here.
    this.opening.read(game);
    this.opening.prompt();
  }

  protected override onMove(message: DGameResp, move: DGameMove | undefined): void {
    // A held move is neither accepted nor refused. Returning early leaves `awaitsEcho` as it is,
    // and the game is requested again when the box's time is over.
    if (message.code === GameRespCode.MOVE_HELD) {
      uicenter.createWaitBox(message.msg ?? '', HOLD_SECONDS, { overCallBack: () => this.reqGame() });
      return;
    }
    super.onMove(message, move);
    this.awaitsEcho = false;
    // After a refusal the board is brought back in line with the server by asking for the whole
    // game.
    if (message.code !== GameRespCode.SUCCESS) this.reqGame();
  }

  /** Black's three stones are one turn, and so are white's pick and the sixth stone. */
  protected override passClock(message: DGameResp, move: DGameMove): void {
    const { stage } = this.opening;
    const isMidTurn = stage === 'framed' || (stage === 'pick' && this.seats.bottom.color === ServerColor.White);
    if (isMidTurn) this.clocks.resume();
    else super.passClock(message, move);
  }

  private saveGame(result: string | undefined): void {
    const { id, bs, ha, km } = this.gameInfo ?? {};
    const root = propertiesToSgf({ SZ: bs, HA: ha, KM: km, ...recordHead(this, result) });
    // The final parenthesis closes the one opened in the header. A game without an id is not
    // stored.
    if (id) DCache.setLocalDataByString(id, `${SGF_HEADER}${root}${stonesToSgf(playsOfLine(this.line))})`);
  }
}

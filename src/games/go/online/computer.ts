/*
 * Asks the server for a game against its computer and puts that opponent on a seat. `startAi`
 * keeps the settings, sets up the listener and the timer, and only then sends the request; the
 * answer either opens the game or ends it. The kept settings serve again for a new game, and for
 * the level when a record names none.
 */
import { DUser } from '#core/user.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea, BoardPlay } from '#net/analytics/analytics-events.ts';
import { answerTo } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import type { AiSettings } from '#play/kind-manager.ts';
import { svrColor } from '#play/model/colors.ts';
import { type DGame, playerIdOf } from '#play/model/game.ts';
import { STONE_COLORS } from '#play/stones/board.tsx';
import type { DGameResp } from '#protocol/envelope.ts';
import { otherColor } from '#protocol/game.ts';
import { GameGt, GameKind, RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import { GoDataMgr } from '../labels.ts';
import type { CGo } from './controller.ts';

/** A level travels with this added. */
const LEVEL_BASE = 10;
/** After this the player may try again. */
const ANSWER_WAIT_MS = 10_000;

/** A game against the server's computer opponent. */
export class ServerComputer {
  private aiCfg: AiSettings | undefined;

  constructor(private readonly game: CGo) {}

  startAi(settings: AiSettings): void {
    const { game } = this;
    const { level, komi, boardsize, color, handicap } = settings;
    this.aiCfg = settings;
    game.arrange = false;
    game.start();
    game.enterRoom(RoomType.SERVER_AI);
    game.hear(GameOp.SERVER_AI, (record, message) => this.onAi(message, record));
    game.after(ANSWER_WAIT_MS, this.giveUpWaiting);
    const requestId = CSocket.reqSvrAi(GameKind.go, {
      t: GameKind.go,
      km: komi,
      bs: boardsize,
      c: svrColor<number>(STONE_COLORS, color),
      ha: handicap,
      lv: LEVEL_BASE + level,
      gt: GameGt.SERVER_AI,
    });
    void uicenter.lockWhile(game, answerTo(GameOp.SERVER_AI, requestId));
  }

  /** A new game with the last settings, asked for afresh and not as a rematch. */
  startAiAgain(): void {
    if (this.aiCfg) this.startAi(this.aiCfg);
  }

  /** Names the computer on its seat only: the record must stay the server's, to be matched with a rematch. */
  takeSeat(record: DGame): void {
    if (!this.game.isComputerGame) return;
    // A record with 13 means level 3. One without a level falls back on the settings of the
    // request, and then on 0.
    const level = record.lv ? record.lv - LEVEL_BASE : (this.aiCfg?.level ?? 0);
    const { seats } = this.game;
    const own = seats.bottom.color;
    const computer = {
      nickName: GoDataMgr.getAINickName(),
      rank: GoDataMgr.getAITitle(level),
      color: own === undefined ? undefined : otherColor(own),
    };
    // The user's own entry stays as it is. The others are copied with the computer's name, rank
    // and colour, so the record passed in is not changed.
    const pp = record.pp?.map((player) =>
      playerIdOf(player) === DUser.playerId ? player : { ...player, ...computer },
    );
    seats.setPlayers({ ...record, pp });
  }

  private onAi(message: DGameResp, record: DGame | undefined): void {
    const { game } = this;
    // An answer that fails this check leaves the timer running. A refusal that passes it stops the
    // timer and ends the game.
    if (!game.checkGame(message, true)) return;
    game.clearTimer(this.giveUpWaiting);
    if (game.checkCode(message) && record) {
      calculate.sendApiEvent('MATCHING_SUCCESS', BehaviorArea.boardGames, BoardPlay.computer);
      game.enterRoom(RoomType.SERVER_AI);
      game.takeRecord(record);
      game.openScreen();
      game.events.event('started', record);
    } else {
      game.end();
    }
  }

  /**
   * A field and not a method, so that `after` and `clearTimer` get the same function. It only
   * tells the player; the search is not ended here.
   */
  private readonly giveUpWaiting = (): void => {
    uicenter.createWaitBox('网络繁忙，请稍后再试');
  };
}

/*
 * Replaces the socket's sending, HTTP, sound, analytics and the screen functions with spies, so
 * that controllers run against a server acted by the test. What a controller sends is collected
 * for sent and sentOps, while push and answer feed messages into the real CSocket.handlerMessage.
 * Screens and toasts are only recorded, in screens and toasts. Building a TestTable must happen
 * inside a running test, because it registers its own clean-up there.
 */
import { onTestFinished, vi } from 'vitest';
import { SOCKET_EVENT, stageBus, UI_EVENT } from '#core/events.ts';
import { audio } from '#core/sound/audio.ts';
import { DUser } from '#core/user.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { failure } from '#net/http/result.ts';
import { forgetLeft } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { ClockType, type GameRecord, GameState, ServerColor } from '#protocol/game.ts';
import { GameGt, type GameKind, RoomType } from '#protocol/kinds.ts';
import { GameOp, localToSvrOp, svrToLocalOp } from '#protocol/operations.ts';
import type { ScreenName } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { enterRoom } from '../model/room.ts';
import { forgetOwnGame } from '../online/own-game.ts';
import { CGameMgr } from '../router.ts';

export const ME = 'me';
export const RIVAL = 'rival';
export const GAME_ID = 'g1';

/** Lets a test play the server's part against the controllers of one kind, on a fake clock and without screens. */
export class TestTable {
  private requests: { op: GameOp; body: unknown; groupId: unknown }[] = [];
  readonly screens = new Map<ScreenName, { data?: unknown; group?: string }>();
  readonly toasts: string[] = [];

  constructor(private readonly kind: GameKind) {
    vi.useFakeTimers();
    DUser.playerId = ME;
    DUser.guidance = 2;
    enterRoom(RoomType.FAST);
    vi.spyOn(CSocket, 'send').mockImplementation((op, body, groupId) => {
      // Operations are stored in their local form, so that tests can compare them with GameOp
      // whatever the game kind. push converts the other way.
      this.requests.push({ op: svrToLocalOp(op).op, body, groupId });
      return 'request';
    });
    vi.spyOn(CSocket, 'checkLoginOff').mockReturnValue(false);
    // Every HTTP request gets a failure, so a test that needs data has to mock its own reply.
    vi.spyOn(LHttpAPI, 'httpReq').mockResolvedValue(failure());
    vi.spyOn(calculate, 'sendApiEvent').mockReturnValue();
    vi.spyOn(audio, 'playPiece').mockReturnValue();
    vi.spyOn(uicenter, 'createWaitBox').mockImplementation((text) => void this.toasts.push(text));
    vi.spyOn(uicenter, 'show').mockImplementation(
      (name, _layer, options) => void this.screens.set(name, options ?? {}),
    );
    vi.spyOn(uicenter, 'removeUI').mockImplementation((name) => void this.screens.delete(name));
    vi.spyOn(uicenter, 'checkShowUI').mockImplementation((name) => this.screens.has(name));
    vi.spyOn(uicenter, 'clearGroup').mockImplementation((closed) => {
      // Deleting entries while walking a Map is well defined, so no copy is needed.
      for (const [name, { group }] of this.screens) if (group === closed) this.screens.delete(name);
    });
    onTestFinished(() => {
      // Games are cleared while the fake clock is still in place; real timers return last.
      CGameMgr.clearAllGame();
      forgetLeft();
      forgetOwnGame();
      vi.useRealTimers();
    });
  }

  /** A running ten-minute game in which the user has white. */
  record(changes: GameRecord = {}): GameRecord {
    const clock = { tp: ClockType.GameTime, t: 600, stl: 30 };
    const pp = [
      { id: RIVAL, nn: '对手', c: ServerColor.Black, ccr: '业3', ...clock },
      { id: ME, nn: '我', c: ServerColor.White, ...clock },
    ];
    // The changes are spread last and replace whole fields: a test that passes pp must give both
    // players in full.
    return {
      id: GAME_ID,
      t: this.kind,
      s: GameState.Playing,
      gt: GameGt.FAST,
      tm: 600,
      st: 60,
      pst: 30,
      pp,
      ...changes,
    };
  }

  /** Delivers a message: by default a successful one, from the rival, about the game. */
  push(op: GameOp, body?: unknown, changes: Partial<DGameResp> = {}): void {
    // No to_id is filled in, so an operation that must name the player needs it in changes.
    // Without a body, JSON.stringify yields undefined and the message has none.
    CSocket.handlerMessage({
      op: localToSvrOp(op, this.kind),
      code: GameRespCode.SUCCESS,
      from_id: RIVAL,
      group_id: GAME_ID,
      body: JSON.stringify(body),
      ...changes,
    });
  }

  /** Delivers the answer to the user's own request. */
  async answer(op: GameOp, body?: unknown, changes: Partial<DGameResp> = {}): Promise<void> {
    this.push(op, body, { from_id: ME, ...changes });
    // Advances no time, but lets promise callbacks that wait on the answer run before the test
    // goes on.
    await vi.advanceTimersByTimeAsync(0);
  }

  /** The socket has logged in again. */
  login(): void {
    stageBus.event(UI_EVENT.NET_RECOVER);
    CSocket.event(SOCKET_EVENT.LOGIN_SUCCESS);
  }

  /** The requests made since the last call. */
  sent() {
    // Hands over the collected list and starts a new one, so a second call, or sentOps after sent,
    // reports only later requests.
    const { requests } = this;
    this.requests = [];
    return requests;
  }

  sentOps(): string[] {
    return this.sent().map(({ op }) => GameOp[op]);
  }
}

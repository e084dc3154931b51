import { onAccountChange } from '#core/user.ts';
import { Owner } from '#engine/owner.ts';
import { UICompetitionDetail } from '#features/competitions/detail/detail.tsx';
import { DMatch } from '#features/competitions/records.ts';
import { CsudokuMgr } from '#games/sudoku/match/manager.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { untilAnswered } from '#net/http/failure.ts';
import { hear } from '#net/socket/hear.ts';
import { follow } from '#net/socket/told-once.ts';
import { calls, SETTLING_MS } from '#play/calls/calls.ts';
import { DMatchState } from '#protocol/competitions.ts';
import { GameState } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { uicenter } from '#ui/uicenter.ts';
import { competitionCall } from './pushes.ts';

/** Calls the player to each round of his competitions that has begun, unless he sees it begin. */
class RoundCalls extends Owner {
  /** The rounds that he has been called to, or knows of by himself. */
  private readonly known = new Set<string>();

  start(): void {
    hear(this, GameOp.MATCH_STATUS, (status) => status && void this.follow(status.competitionCode, status.state));
    follow(this, [], DMatch.reqMyMatches, (own) => {
      if (own.ok) for (const { competitionCode, status } of own.data) void this.follow(competitionCode, status);
    });
    onAccountChange(() => this.known.clear());
  }

  private async follow(code: string, state: DMatchState): Promise<void> {
    if (state !== DMatchState.START) calls.withdraw(code);
    if (state !== DMatchState.START && state !== DMatchState.AGAINSTING) return;
    // The start may lead him into his game by itself.
    await this.delay(SETTLING_MS);
    const round = await this.noteRound(code);
    if (!round || this.known.has(round)) return;
    this.known.add(round);
    calls.put({
      ...competitionCall(code, (status) => roundOf(code, status) === round),
      stands: async () => (await this.noteRound(code)) === round,
    });
  }

  /** The round that has begun there, to which he is to be called. One that he sees is marked as known. */
  private async noteRound(code: string): Promise<string | undefined> {
    const reply = await untilAnswered(this, () => LHttpAPI.reqMatchStatus(code));
    const round = reply.ok && roundOf(code, reply.data);
    if (!round) return undefined;
    if (reply.data?.s === DMatchState.START && !isThere(code)) return round;
    // Between two games of one round he is not called again.
    this.known.add(round);
    return undefined;
  }
}

/** The round that is being played there. */
function roundOf(code: string, status: ReplyOf<'reqMatchStatus'>): string | undefined {
  const { s, rotation } = status ?? {};
  return s === DMatchState.START || s === DMatchState.AGAINSTING ? `${code} ${rotation}` : undefined;
}

/** On the competition's page, or in the arena of a puzzle competition, which begins by itself. */
function isThere(code: string): boolean {
  if (uicenter.getUI('SudokuGame')?.data === code && CsudokuMgr.game?.gameStatus !== GameState.Ended) return true;
  const page = uicenter.getUI('CompetitionDetail');
  return page instanceof UICompetitionDetail && page.isInFront && page.data.competitionCode === code;
}

export const roundCalls = new RoundCalls();

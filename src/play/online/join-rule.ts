/*
 * Rebuilds the join rule from a game's record, so that a next game can be sought with it. The rule
 * is set at once, then the same object is completed from the server's reply: a competition gives
 * its id and layout flag, a queue its rule id and terms. Both requests share one owner, so a newer
 * one releases the earlier.
 */
import { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { untilAnswered } from '#net/http/failure.ts';
import { parseJsonObject } from '#protocol/envelope.ts';
import { GameGt } from '#protocol/kinds.ts';
import type { DGame } from '../model/game.ts';
import { type DGameJoinRule, type MatchInfo, setJoinRule } from '../model/room.ts';
import { DMatchRule } from '../model/rules.ts';

export function getGameRule(game: DGame): DGameJoinRule {
  return {
    id: game.id,
    type: game.t,
    gameMinute: game.tm,
    stepSecond: game.st,
    preStepTime: game.pst,
    secondCount: game.cdc,
    gameSecond: game.byo ?? undefined,
    addSeconds: game.at,
  };
}

/** Outlives the game, whose result offers the search. Only the latest game's rule is of use. */
const restoring = new Owner();

/**
 * Other start types, competitions aside, keep the rule as read from the record. `undefined` is in
 * the element type so that `includes` accepts a game without `gt`.
 */
const QUEUES: readonly (GameGt | undefined)[] = [GameGt.FAST, GameGt.RANK, GameGt.SOLVE];

/** A player who comes back into his game did not pass through the hall, but needs its rule to seek the next one. */
export async function restoreJoinRule(game: DGame): Promise<void> {
  const joinRule = getGameRule(game);
  setJoinRule(joinRule);
  if (game.gt === GameGt.MATCH) await restoreCompetition(game, joinRule);
  else if (game.id && QUEUES.includes(game.gt)) await restoreQueue(game.id, joinRule);
}

export async function restoreCompetition({ rc, bs, km }: DGame, joinRule: DGameJoinRule): Promise<void> {
  const matchInfo: MatchInfo = { boardsize: bs, komi: km, handicap: 0, level: 0, joinRule };
  setJoinRule(joinRule, matchInfo);
  if (!rc) return;
  joinRule.id = rc;
  restoring.release();
  const reply = await untilAnswered(restoring, () => DMatchRule.req(rc));
  // The entry reads this flag right after awaiting the restore, so it has to be written before the
  // promise settles.
  if (reply.ok) matchInfo.showLayout = reply.data?.showLayout;
}

async function restoreQueue(gameId: string, joinRule: DGameJoinRule): Promise<void> {
  restoring.release();
  const reply = await untilAnswered(restoring, () => LHttpAPI.getJoinRuleId(gameId));
  if (!reply.ok) return;
  joinRule.id = reply.data?.ruleId ?? joinRule.id;
  const terms = parseJsonObject(reply.data?.rule?.rule);
  // A missing key stays undefined instead of becoming NaN: with only "qn" given as "5",
  // `questionNumber` becomes 5 and the other three stay unset.
  const term = (key: string) => (terms?.[key] === undefined ? undefined : Number(terms[key]));
  joinRule.matchingGameType = term('gt');
  joinRule.questionNumber = term('qn');
  joinRule.gainsGold = term('bot');
  joinRule.tricketGold = term('tf');
}

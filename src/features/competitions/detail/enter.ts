/*
 * Takes a player from the detail screen into a competition game, its queue or its waiting arena. A
 * normal start first records the room, then asks the server to start, by a route that depends on
 * the game kind and on whether the pairings are arranged. Puzzle competitions settle the
 * difficulty before they enter, both for a running round and for the arena.
 */
import type { Owner } from '#engine/owner.ts';
import { CSocket } from '#net/socket/socket.ts';
import { DMatchDiffculty, enterWithDifficulty } from '#play/difficulty.ts';
import { type DGameJoinRule, enterRoom } from '#play/model/room.ts';
import { CGameMgr } from '#play/router.ts';
import { PUZZLE_MODE } from '#protocol/competitions.ts';
import { GameKind, RoomType } from '#protocol/kinds.ts';
import type { DMatchRotation, DMatchRule } from '#protocol/replies/competitions.ts';
import { GoColor } from '#rules/go/model.ts';
import { uicenter } from '#ui/uicenter.ts';

const ENTERING_SECONDS = 2;

/**
 * Merges the competition's identity with the clock settings of one round. The names change on the
 * way: countTime becomes gameSecond, for instance, and countSeconds becomes secondCount.
 */
export function joinRuleOf({ competitionCode, type }: DMatchRule, round: DMatchRotation): DGameJoinRule {
  return {
    id: competitionCode,
    type,
    ruleType: round.showType,
    gameMinute: round.gameTime,
    stepSecond: round.stepTime,
    preStepTime: round.preStepTime,
    addSeconds: round.withSeconds,
    gameSecond: round.countTime,
    secondCount: round.countSeconds,
  };
}

async function afterDifficulty(screen: Owner, code: string, enter: () => unknown): Promise<void> {
  // When this request fails, `enter` is not called and the player stays where he is.
  const need = await screen.own(DMatchDiffculty.getIsNeedDifficulty(code));
  if (need.ok) enterWithDifficulty(code, need.data, enter);
}

const createWaitTip = () => uicenter.createWaitBox('正在进入对局', ENTERING_SECONDS);

function createRoomData(rule: DMatchRule, round: DMatchRotation): void {
  const joinRule = joinRuleOf(rule, round);
  const start = { boardsize: round.boardSize, komi: round.komi, color: GoColor.EMPTY, handicap: 0, level: 0, joinRule };
  // The same join rule goes in three places: inside the start rule, beside it and in the match
  // info. The match info is a copy, so the caller's rule stays unchanged.
  enterRoom(RoomType.MATCH, { rule: start, joinRule, matchInfo: { ...rule, joinRule } });
}

async function startSudokuMatch(screen: Owner, { competitionCode: code, type, mode }: DMatchRule, arranged: boolean) {
  const enter = (isSpeed: boolean) => CGameMgr.startMatchNew(arranged, type, code, isSpeed);
  // Leaves before the wait tip, since the difficulty is still to be settled here.
  if (mode === PUZZLE_MODE) return afterDifficulty(screen, code, () => enter(true));
  if (arranged) createWaitTip();
  return enter(false);
}

/** Into the game of the current round, or into its queue. */
export async function startCompetition(screen: Owner, rule: DMatchRule): Promise<void> {
  const { competitionCode: code, type, rule: round, competitionType } = rule;
  if (!round) return uicenter.createWaitBox('规则配置不存在，请联系管理员');
  // The page may have been opened over a game, and to ask for the round would start his clock there.
  if (!CGameMgr.checkFree()) return;
  // The room data must be in place before any of the start calls below, the sudoku branch
  // included.
  createRoomData(rule, round);
  // Only 0 means not arranged. A missing value counts as arranged too.
  const arranged = rule.showLayout !== 0;
  if (type === GameKind.sudoku) return startSudokuMatch(screen, rule, arranged);
  if (arranged) {
    createWaitTip();
    CSocket.reqJoinMatchArrange(code, type);
  }
  return CGameMgr.startMatch(arranged, type, competitionType);
}

/** A puzzle competition has an arena to wait in. */
export async function startEnterUnStartMatch(
  screen: Owner,
  { competitionCode, type, mode }: DMatchRule,
): Promise<void> {
  if (mode === PUZZLE_MODE)
    await afterDifficulty(screen, competitionCode, () => CGameMgr.startSpeedMatch(type, competitionCode));
}

/*
 * Carries out what the hall's buttons stand for: an errand asks the server first and opens a
 * screen once the answer permits it. The hall is passed in as the owner of the requests. Some
 * errands are written out as functions of the hall, others are made by fetches, which returns such
 * a function.
 */
import { DUser } from '#core/user.ts';
import { fetches } from '#halls/frame/entry.ts';
import { rulesOf } from '#halls/frame/match.ts';
import { checkBindExamInfo } from '#modes/exams/examinee/binding.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { GameGt, GameKind, PassType } from '#protocol/kinds.ts';
import type { JoinRule } from '#protocol/replies/game-lists.ts';
import { UILayer } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DAthleteAuth, showAthlete } from '../athletes/requests.ts';
import { ESudoSimulationLevelPermit } from '../exams/requests.ts';
import { DSudokuDailyTest } from '../puzzles/daily/requests.ts';
import { askAgeGroup } from './age.ts';

const kind = GameKind.sudoku;
const { sceneTop } = UILayer;

/** Fetches the sudoku rules of one way to start. */
export function withRules(gt: GameGt, use: (rules: JoinRule[]) => void) {
  // Nothing is fetched until the returned function is called with the hall. The reply is cut down
  // to sudoku first and to the wanted gt second.
  return fetches(LHttpAPI.reqJoinRule, (rules) => use(rulesOf(kind, rules).filter((rule) => rule.gt === gt)));
}

export async function showQuickMatches(hall: Screen): Promise<void> {
  const ageGroup = await hall.busy(askAgeGroup(hall, DUser.playerId));
  // Without an age group there is no telling which rules apply, so the player gets a message
  // instead of a list.
  if (ageGroup === undefined) return uicenter.createWaitBox('获取不到是否成年');
  // A rule is offered when its ad equals the age group. In the hall test a state of 0 keeps the
  // rule with ad 0 and drops the one with ad 1.
  await withRules(GameGt.FAST, (rules) =>
    uicenter.show('SudokuFastFight', sceneTop, { data: rules.filter(({ ad }) => ad === ageGroup) }),
  )(hall);
}

export const showCoinRooms = withRules(GameGt.GOLD, (data) => uicenter.show('SudokuGoldFight', sceneTop, { data }));

export async function showRanking(hall: Screen): Promise<void> {
  const state = await askAgeGroup(hall, DUser.playerId);
  // Compared with undefined because an age group can be 0, which a plain truth test would take for
  // unknown.
  if (state !== undefined) uicenter.show('UISudokuRank', sceneTop, { data: { type: kind, state } });
}

export async function showDailyPuzzles(hall: Screen): Promise<void> {
  const reply = await hall.busy(DSudokuDailyTest.getDailyTest());
  if (!reply.ok) return;
  uicenter.show('SudokuDailyTest', sceneTop, { data: reply.data ?? [] });
}

export const showLevels = fetches(
  () => LHttpAPI.reqCheckPointList(kind, PassType.NORMAL),
  (data) => uicenter.show('SudokuEndgameType', sceneTop, { data }),
);

export const showForum = fetches(LHttpAPI.getBBSPrivilege, (privilege) => {
  // Stored before BBSHall opens, so that the user already carries this reply's privilege by then.
  DUser.bbsPrivilege = privilege;
  opens('BBSHall')();
});

export async function showMockExams(hall: Screen): Promise<void> {
  const reply = await hall.own(ESudoSimulationLevelPermit.reqSudokuSimulationLevelPermit());
  if (reply.ok && reply.data) uicenter.show('SimulationHall', sceneTop, { data: reply.data });
}

export async function showAthleteRecord(hall: Screen): Promise<void> {
  const reply = await hall.own(DAthleteAuth.findAthleteAuth({ type: kind }));
  if (reply.ok && reply.data) showAthlete(reply.data);
}

/** The level exams are open to registered examinees. */
export async function showLevelExams(hall: Screen): Promise<void> {
  // With no examinee info on the server the check does not pass; in the hall test UIExamContact is
  // then the screen on top.
  if (await checkBindExamInfo(hall, kind, { isSudoHall: true })) opens('SudoExamLevelHall')();
}

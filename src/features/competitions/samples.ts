/*
 * Opens the competition screens with ready example data, one entry for each screen name. Many
 * entries go through on, which searches for a competition by a word in its title, fetches its rule
 * and hands that to the opener; others use data written here. The player record screens also need
 * a player, whom winnerOf takes from the top of the ranking. Where a search or rule request fails,
 * nothing opens.
 */
import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DMatchRule } from '#protocol/replies/competitions.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DMatchAdvisoryDetail, DMatchCertificate } from './api.ts';
import { DMatch, DMatchRankMore } from './records.ts';
import type { PlayerRecordData } from './results/record-lists.tsx';

const { sceneTop } = UILayer;
/**
 * Has to match the title of a competition that already has results, as the ranking, record and
 * certificate samples all search with it.
 */
const PAST = '金秋象棋';
const PAST_PUZZLES = '金秋数独';

/** Opens a screen on the first competition with this word in its title. */
function on(word: string, open: (rule: DMatchRule) => unknown) {
  // Gives back a function, so no request is sent until the sample is chosen.
  return async () => {
    const found = await telling(DMatch.reqSearchMatches(word));
    // A failed search is passed on as it is, so the single test of rule.ok below covers both
    // requests.
    const rule = found.ok ? await telling(LHttpAPI.getCompetitionRule(found.data[0]?.competitionCode ?? '')) : found;
    if (rule.ok) await open(rule.data);
  };
}

/**
 * A failed or empty ranking leaves playerId undefined, and the record screen is still opened with
 * it. The round is fixed at 3, whatever the competition's own current round.
 */
async function winnerOf({ competitionCode, rotations }: DMatchRule): Promise<PlayerRecordData> {
  const ranking = await DMatchRankMore.getMatchRankList({ competitionCode });
  const playerId = ranking.ok ? ranking.data.scoreList[0]?.p : undefined;
  return { competitionId: competitionCode, playerId, currentRound: 3, rotations };
}

/**
 * Here count is 1 beside three questions and 2 beside two, so it must not be taken for the length
 * of questions.
 */
const levels = [
  { title: '入门', count: 1, questions: [{ win: 5 }, { win: 5 }, { win: 10 }] },
  { title: '进阶', count: 2, questions: [{ win: 15 }, { win: 25 }] },
];

export const samples: Samples = {
  CompetitionList: () => uicenter.show('CompetitionList', sceneTop, { data: GameKind.sudoku }),
  CompetitionFamily: () =>
    uicenter.show('CompetitionFamily', sceneTop, {
      data: { title: '智力运动青苗系列赛', code: 'sudoku-youth-series-1' },
    }),
  CompetitionDetail: on('擂台赛', (data) => uicenter.show('CompetitionDetail', sceneTop, { data })),
  CompetitionSelectDifficulty() {
    // The screen is given its own removal as the callback, so calling it closes the sample and
    // starts no game.
    const callback = () => uicenter.removeUI('CompetitionSelectDifficulty');
    // The levels travel as JSON text, not as an array.
    uicenter.show('CompetitionSelectDifficulty', sceneTop, { data: { list: JSON.stringify(levels), callback } });
  },
  CompetitionApply: on('城市联赛', (rule) => uicenter.show('CompetitionApply', sceneTop, { data: { rule } })),
  UICompetitionPay: on('霁鹭杯', async (rule) => {
    // Awaited so that the sign-up request is answered before the payment screen opens. The answer
    // itself is not looked at. Each use of this sample sends the request again.
    await DMatch.reqSign(rule.competitionCode);
    uicenter.show('UICompetitionPay', sceneTop, { data: { rule } });
  }),
  UICompetitionCnf: on('公开赛', ({ competitionCode: code }) => {
    const cnf = {
      signed: 0,
      limitTime: 3,
      content: '本人自愿报名参赛，并承诺独立完成全部对局，不使用任何对弈或分析软件。',
    };
    uicenter.show('UICompetitionCnf', sceneTop, { data: { cnf, code } });
  }),
  CompetitionNotice: on('公开赛', ({ competitionCode: code }) =>
    uicenter.show('CompetitionNotice', sceneTop, {
      data: { text: '每轮开始后请在十分钟内进入对局，逾时按缺席判负。', code },
    }),
  ),
  CompetitionInstructions: on('公开赛', (rule) =>
    uicenter.show('CompetitionInstructions', sceneTop, { data: rule.competitionCode }),
  ),
  CompetitionConsult: on('公开赛', async ({ competitionCode }) => {
    // This screen takes the advisory itself, not the rule, so a second request is needed, and its
    // failure opens nothing.
    const reply = await telling(DMatchAdvisoryDetail.req(competitionCode));
    if (reply.ok) uicenter.show('CompetitionConsult', sceneTop, { data: reply.data });
  }),
  CompetitionRank: on(PAST, (data) => uicenter.show('CompetitionRank', sceneTop, { data })),
  UIVekuRank: on('联谊赛', (data) => uicenter.show('UIVekuRank', sceneTop, { data })),
  CompetitionRecord: on(PAST, (data) => uicenter.show('CompetitionRecord', sceneTop, { data })),
  CompetitionSudokuRecord: on(PAST_PUZZLES, (data) => uicenter.show('CompetitionSudokuRecord', sceneTop, { data })),
  CompetitionPlayerRecord: on(PAST, async (rule) =>
    uicenter.show('CompetitionPlayerRecord', sceneTop, { data: await winnerOf(rule) }),
  ),
  CompetitionSudokuPlayerRecord: on(PAST_PUZZLES, async (rule) =>
    uicenter.show('CompetitionSudokuPlayerRecord', sceneTop, { data: await winnerOf(rule) }),
  ),
  CompetitionCertificate: on(PAST, (rule) =>
    uicenter.show('CompetitionCertificate', sceneTop, { data: rule.competitionCode }),
  ),
  CompetitionCertificateDownload: on(PAST, async ({ competitionCode }) => {
    const reply = await telling(DMatchCertificate.reqMatchCertificate('', 1, competitionCode));
    // A reply without a list, an entry or a certificate still opens the screen, with an empty
    // text.
    if (reply.ok)
      uicenter.show('CompetitionCertificateDownload', sceneTop, { data: reply.data?.list?.[0]?.cert ?? '' });
  }),
};

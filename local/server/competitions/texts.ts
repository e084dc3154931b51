/*
 * Builds the rules text of a competition from its plan, as heading and paragraph pairs, and joins
 * those pairs into one piece of HTML for the instruction page. The contact details at the end are
 * fixed and do not depend on a plan.
 */
import { FeeType } from '#protocol/competitions.ts';
import type { Advisory } from '#protocol/replies/competitions.ts';
import { COMPETITION_FILES } from './art.ts';
import { type Format, gamesInPairing, type Plan } from './plan.ts';

const HOW_PLAYED: Record<Format, string> = {
  swiss: '积分编排制，共三轮。每轮开始后十分钟内未进入对局，按缺席判负；本轮对局结束二十秒后开始下一轮。',
  queue: '自由匹配制。开赛后二十分钟内可随时匹配对手，每人最多三局。',
  speed: '同题竞速，共三轮。每轮开始后十分钟内须进入答题，逾时按缺席处理。',
};

/** Headings and their paragraphs. */
export function regulationsOf(plan: Plan): [string, string][] {
  const { fee, format, needs } = plan;
  const price = fee
    ? `报名费${fee.amount}${fee.type === FeeType.gold ? '金币' : '元'}，须在开赛前支付。`
    : '不收报名费。';
  // A plan without `needs` counts as 'none', which adds an empty string and so no sentence.
  const condition = { realName: '须通过实名认证。', athlete: '仅限注册运动员。', none: '' }[needs ?? 'none'];
  // A speed pairing holds one player, so opponents' points are 0 for everybody and ties fall
  // through to absences, then time.
  const scoring =
    format === 'speed'
      ? '每答对一题得该题的积分。总积分高者列前，积分相同时缺席少者列前，再相同时用时少者列前。'
      : '胜一局得两分，和一局得一分。总积分高者列前，积分相同时比较对手分。';
  return [
    ['一、报名', `${price}${condition}第一位棋友完成报名一分钟后开赛，开赛前均可报名。`],
    ['二、赛制', HOW_PLAYED[format] + (gamesInPairing(plan) > 1 ? '每轮两局，双方各执先一局。' : '')],
    ['三、名次', scoring],
    ['四、纪律与奖励', '不得借助软件或他人，违者取消成绩。赛后可在“获奖证书”中下载电子证书。'],
  ];
}

export function instructionOf(plan: Plan): string {
  const sections = regulationsOf(plan).map(
    ([heading, text]) => `<span style="color:#17696b;font-weight:bold">${heading}</span><br>${text}<br>&nbsp;<br>`,
  );
  return `<img src="${COMPETITION_FILES}/steps.svg"><br>&nbsp;<br>${sections.join('')}`;
}

export const ADVISORY: Advisory = {
  competitionAdvisoryList: [
    { name: '赛事热线', details: '400-000-0000', type: 1 },
    { name: '微信公众号', details: '枰澜棋院', type: 2 },
    { name: '裁判组邮箱', details: 'referee@pinglan.example', type: 2 },
  ],
  tips: '咨询时间为每天9:00至21:00。对判罚有异议，请在对局结束后24小时内申诉，并注明轮次和台次。',
};

import { GameKind } from '#protocol/kinds.ts';
import type { ChampionAward, DailyChampion, DailyKind, DailySolution } from '#protocol/replies/daily.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { DAY, dayOf } from '../calendar.ts';
import { Service } from '../context.ts';
import { Pictures } from '../pictures/pictures.ts';
import { Players } from '../players/players.ts';
import { veiled } from '../puzzles/answer.ts';
import { refuse } from '../reply.ts';
import { attemptOf, easiestOf, isRecent, keyOf, type Question, questionOf } from './questions.ts';

const AWARD_GOLD = 1000;

const coinAt = (x: number, y: number) =>
  `<g transform="translate(${x} ${y})" stroke="#a87a24" stroke-width="3"><circle r="42" fill="#f0d89f"/>` +
  '<circle r="33" fill="#e6bf6c" stroke-width="1.5"/><path d="M-11-11h22v22h-22z" fill="#7a5518"/></g>';
const COINS = [coinAt(100, 68), coinAt(60, 128), coinAt(140, 128)].join('');
const AWARD_PICTURE = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200">${COINS}</svg>`;

function dayName(day: number): string {
  const date = new Date(day * DAY);
  return `${date.getUTCMonth() + 1}月${date.getUTCDate()}日`;
}

interface Solve {
  playerId: string;
  answer: string;
  /** The solver's own. */
  moves: number;
  seconds: number;
}

/** A solve that has led its day. The last one of a day is the champion's; earlier ones can still be watched. */
interface Lead extends Solve {
  id: number;
  kind: DailyKind;
  day: number;
  questionId: number;
  isPaid: boolean;
}

/** Each day's best solver of each game, and his award. */
export class Champions extends Service {
  private readonly leads = this.db.collection<Lead>('daily_leads');
  /** Who has been shown an answer to which question. */
  private readonly shown = this.db.collection<{ playerId: string }>('daily_answers_shown');
  private readonly players = this.ctx.service(Players);

  /** Every hall shows how long the answer is. Its moves are for those who ask for the solution. */
  today(kind: DailyKind): DailyChampion {
    const { id, playerId, answer, seconds } = this.leadOf(kind, dayOf(this.clock.now()));
    const { nickName, avatar, avatarBox } = this.players.get(playerId);
    const submitAnswer = veiled(answer, kind === GameKind.gobang);
    return { id, playerId, nickName, avatar, avatarBox, headBox: avatarBox, submitAnswer, timeSpent: seconds };
  }

  solution(playerId: string, kind: DailyKind, id: number): DailySolution {
    const lead = this.leads.get(id);
    if (lead?.kind !== kind || !isRecent(lead.day, dayOf(this.clock.now()))) refuse('棋谱不存在');
    const question = questionOf(kind, lead.questionId);
    this.shown.put(keyOf(playerId, question), { playerId });
    return { ...attemptOf(question), submitAnswer: lead.answer };
  }

  /** Takes a player's first solve of a question. It counts only on the question's own day, and only if it is his own. */
  enter(question: Question, solve: Solve): void {
    if (question.day !== dayOf(this.clock.now()) || this.shown.get(keyOf(solve.playerId, question))) return;
    const best = this.leadOf(question.kind, question.day);
    // An answer names the opponent's moves too, and with weak ones it is shorter than the puzzle.
    const moves = Math.max(solve.moves, question.puzzle.moves);
    if ((moves - best.moves || solve.seconds - best.seconds) < 0) this.add(question, { ...solve, moves });
  }

  award(playerId: string, kind: DailyKind): ChampionAward {
    const content = `${dayName(this.unpaid(playerId, kind).day)}每日一题`;
    return { pic: this.ctx.service(Pictures).drawn(AWARD_PICTURE), num: AWARD_GOLD, content };
  }

  pay(playerId: string, kind: DailyKind): void {
    const lead = this.unpaid(playerId, kind);
    this.db.transaction(() => {
      this.leads.put(lead.id, { ...lead, isPaid: true });
      this.players.credit(playerId, 'goldCoin', AWARD_GOLD, { type: DMallSignType.DAILY_CHAMPION, chessType: kind });
    });
  }

  forget(playerId: string): void {
    this.leads.removeWhere('playerId', playerId);
    this.shown.removeWhere('playerId', playerId);
  }

  private unpaid(playerId: string, kind: DailyKind): Lead {
    const today = dayOf(this.clock.now());
    const isDue = (lead: Lead) =>
      lead.kind === kind && lead.day < today && !lead.isPaid && this.leadOf(kind, lead.day).id === lead.id;
    return this.leads.where('playerId', playerId).find(isDue) ?? refuse('没有可领取的奖励');
  }

  private leadOf(kind: DailyKind, day: number): Lead {
    return this.leads.where('day', day).findLast((lead) => lead.kind === kind) ?? this.openDay(kind, day);
  }

  /** A house player leads at first, with a time that can be beaten. */
  private openDay(kind: DailyKind, day: number): Lead {
    const house = this.players.house();
    const { playerId } = house[(7 * day + kind) % house.length] ?? refuse('今日暂无冠军');
    const question = easiestOf(kind, day);
    const { solution: answer, moves } = question.puzzle;
    return this.add(question, { playerId, answer, moves, seconds: 120 + ((37 * day + 11 * kind) % 90) });
  }

  private add({ id: questionId, kind, day }: Question, solve: Solve): Lead {
    return this.leads.add((id) => ({ ...solve, id, kind, day, questionId, isPaid: false }));
  }
}

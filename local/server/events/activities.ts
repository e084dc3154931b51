/*
 * Runs two recurring events side by side, a seven-day sign-in and a fourteen-day coin exchange,
 * whose runs are worked out from the number of days since a stored start day. A request names a
 * run by id; `run` accepts the id of a current run and refuses others, and from its plan the task
 * builders combine goals with logins and finished games. Claims and purchases both load the
 * player's part in the run, check and change it, then go through `pay`, which stores it together
 * with the reward. Progress is computed on reading, while taken prizes, purchases and coins are
 * stored by player and run id.
 */
import { PLAYABLE_KINDS } from '#protocol/kinds.ts';
import {
  type ActivityDay,
  type ActivityProduct,
  type ActivityTask,
  DActivityType,
  RewardType,
  TaskKind,
} from '#protocol/replies/events.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { Logins } from '../accounts/logins.ts';
import { dayOf, monthOf } from '../calendar.ts';
import { type Context, Service } from '../context.ts';
import { refuse } from '../reply.ts';
import { PROPS, Shelf } from '../shop/catalogue.ts';
import { Inventory } from '../shop/inventory.ts';
import { candies, carnations, diamonds, gold, grant, kits, pictureOf, prop, type Reward } from './prizes.ts';

/**
 * The count needed, then the rewards to choose from; the player gets one of them, not the whole
 * list.
 */
type Goal = readonly [kind: TaskKind, needed: number, ...choices: Reward[]];

/**
 * The order of these lists matters: task and product ids are made from positions in them, so
 * reordering changes what ids already stored for a current run refer to.
 */
interface Plan {
  days: number;
  daily: readonly Goal[];
  cumulative: readonly Goal[];
  shop: readonly { reward: Reward; price: number; limit: number }[];
}

const { login, games } = TaskKind;
/** For as long as the choice card says. */
const BOARDS = PLAYABLE_KINDS.flatMap((kind) => {
  // A kind without a board in the catalogue is left out, and the choices after it move up.
  const board = PROPS.find(({ shelf, chessType }) => shelf === Shelf.boards && chessType === kind);
  return board ? { ...prop(board.productId), days: 30 } : [];
});
const PIECES = PROPS.filter(({ shelf }) => shelf === Shelf.pieces).map(({ productId }) => prop(productId));

const SIGN_PLAN: Plan = {
  days: 7,
  daily: [
    [login, 1, gold(100)],
    [games, 1, gold(200)],
    [games, 3, kits(1)],
  ],
  cumulative: [
    [login, 1, ...BOARDS],
    [login, 3, gold(300)],
    [login, 5, diamonds(10)],
  ],
  shop: [],
};

/**
 * A day's four tasks pay 10 + 10 + 20 + 30 = 70 coins, the price of one set of pieces. Candies and
 * carnations share this one plan, so a switch between them keeps task ids, product ids and prices.
 */
const exchangePlan = (coins: (quantity: number) => Reward): Plan => ({
  days: 14,
  daily: [
    [login, 1, coins(10)],
    [games, 1, coins(10)],
    [games, 3, coins(20)],
    [games, 5, coins(30)],
  ],
  cumulative: [],
  shop: [
    { reward: gold(200), price: 10, limit: 5 },
    { reward: kits(1), price: 20, limit: 3 },
    { reward: diamonds(10), price: 60, limit: 2 },
    { reward: prop(403), price: 40, limit: 1 },
    ...PIECES.map((reward) => ({ reward, price: 70, limit: 1 })),
  ],
});

enum Event {
  sign = 0,
  exchange = 1,
}

const PLANS: Record<Event, Plan> = {
  [Event.sign]: SIGN_PLAN,
  [Event.exchange]: exchangePlan(candies),
};
/** The same activity in the month of Mother's Day, even if that begins in the midst of a run. */
const CARNATION_PLAN = exchangePlan(carnations);
const EVENTS = [Event.sign, Event.exchange];
/**
 * Compared with the month number modulo 12, where January is 0.
 */
const MAY = 4;
/** In days, and whole runs of every activity. */
const LONG_AGO = 140_000;

/** A player's part in one run of an activity. */
interface Part {
  coins: number;
  /** The prize taken, by task. */
  taken: Record<number, number>;
  /** How often bought, by product. */
  bought: Record<number, number>;
}

interface Task {
  taskId: number;
  kind: TaskKind;
  needed: number;
  done: number;
  choices: readonly Reward[];
}

/**
 * Task 1 with its fourth choice gives 1 * 10 + 3 = 13. This leaves room for ten choices a task.
 * Task ids start at 1, so a prize id is at least 10 and can be tested for truth once taken.
 */
const prizeIdOf = (taskId: number, choice: number) => taskId * 10 + choice;
const daysUpTo = (last: number) => Array.from({ length: last }, (_, index) => index + 1);

/** The activities. Each starts a new run when one ends; an id names the run in its tens and the event in its units. */
export class Activities extends Service {
  private readonly parts = this.db.collection<Part>('activity_parts');
  /**
   * Keyed by player and calendar day rather than by run, so one count serves whichever run covers
   * that day.
   */
  private readonly gamesPlayed = this.db.collection<number>('activity_games');

  constructor(ctx: Context) {
    super(ctx);
    this.db.seed('activities', () => this.db.setSetting('activitiesSince', this.today));
  }

  running(type: DActivityType): number {
    return this.idOf(type === DActivityType.sign ? Event.sign : Event.exchange);
  }

  countGame(playerId: string): void {
    const key = `${playerId}:${this.today}`;
    this.gamesPlayed.put(key, (this.gamesPlayed.get(key) ?? 0) + 1);
  }

  /**
   * `asked` may be a later day of the run, whose tasks then show no progress yet; beyond the
   * plan's length it is refused. For game tasks the login numbers set by `describe` are
   * overwritten with 0 and the counts go into the game fields.
   */
  day(playerId: string, activityId: number, asked?: number): ActivityDay {
    const { plan, currentDay } = this.run(activityId);
    const day = asked ?? currentDay;
    if (day > plan.days) refuse('活动没有这一天');
    const tasks = this.dayTasks(playerId, activityId, day).map((task) => ({
      ...this.describe(playerId, activityId, task),
      taskTypeOf: task.kind,
      ...(task.kind === games && { logins: 0, userLogins: 0, games: task.needed, userGames: task.done }),
    }));
    return { activityId, currentDay, totalDays: plan.days, activityEveryTaskDataVOs: tasks };
  }

  cumulative(playerId: string, activityId: number): ActivityTask[] {
    return this.cumulativeTasks(playerId, activityId).map((task) => this.describe(playerId, activityId, task));
  }

  /**
   * Answers 1 or 0 for each kind: whether a reached goal still has an untaken prize, counting
   * earlier days of this run too.
   */
  waiting(playerId: string, activityId: number): ReplyOf<'getPotState'> {
    const { taken } = this.partOf(playerId, activityId);
    const open = this.tasksSoFar(playerId, activityId).filter(
      ({ taskId, done, needed }) => done >= needed && !taken[taskId],
    );
    const waits = (wanted: TaskKind) => Number(open.some(({ kind }) => kind === wanted));
    return { games: waits(games), login: waits(login) };
  }

  /**
   * Looks through the tasks up to today, so an earlier day's prize can still be taken while the
   * run lasts, but a later day's cannot. The prize id is turned back into a position: 13 for task
   * 1 is choice 3. One prize closes the task, whatever the other choices are.
   */
  claim(playerId: string, activityId: number, taskId: number, prizeId: number): void {
    const task = this.tasksSoFar(playerId, activityId).find((one) => one.taskId === taskId);
    if (!task || task.done < task.needed) refuse('任务尚未完成');
    const reward = task.choices[prizeId - prizeIdOf(taskId, 0)] ?? refuse('奖励不存在');
    const part = this.partOf(playerId, activityId);
    if (part.taken[taskId]) refuse('奖励已领取');
    part.taken[taskId] = prizeId;
    this.pay(playerId, activityId, part, reward);
  }

  coins(playerId: string, activityId: number): number {
    return this.partOf(playerId, activityId).coins;
  }

  products(playerId: string, activityId: number): ActivityProduct[] {
    const { bought } = this.partOf(playerId, activityId);
    return this.run(activityId).plan.shop.map(({ reward, price, limit }, index) => ({
      productId: index + 1,
      propsName: reward.name,
      quantity: reward.quantity,
      icon: pictureOf(this.ctx, reward),
      productType: reward.type,
      price,
      exchangeQuantity: bought[index + 1] ?? 0,
      maxExchangeQuantity: limit,
    }));
  }

  /**
   * Product ids count from 1 in the shop list. With 20 coins, product 1 at a price of 10 can be
   * bought twice; the third attempt fails on the balance, before its limit of 5.
   */
  exchange(playerId: string, activityId: number, productId: number): void {
    const { reward, price, limit } = this.run(activityId).plan.shop[productId - 1] ?? refuse('商品不存在');
    const part = this.partOf(playerId, activityId);
    const bought = part.bought[productId] ?? 0;
    if (bought >= limit) refuse('已达兑换上限');
    if (part.coins < price) refuse('余额不足');
    part.coins -= price;
    part.bought[productId] = bought + 1;
    this.pay(playerId, activityId, part, reward);
  }

  private get today(): number {
    return dayOf(this.clock.now());
  }

  /** The first run's first day. It lies ahead if the machine's clock did so when the server first ran. */
  private get since(): number {
    const since = this.db.setting<number>('activitiesSince') ?? this.today;
    return since > this.today ? since - LONG_AGO : since;
  }

  /**
   * Nine days after the start, the sign-in is in its second run, id 20, and the exchange still in
   * its first, id 11.
   */
  private idOf(event: Event): number {
    return (Math.floor((this.today - this.since) / PLANS[event].days) + 1) * 10 + event;
  }

  /**
   * An id from an ended run matches no event here, which is what closes its tasks, shop and
   * unclaimed prizes.
   */
  private run(activityId: number): { plan: Plan; currentDay: number; firstDay: number } {
    const event = EVENTS.find((one) => this.idOf(one) === activityId) ?? refuse('活动已结束');
    const isMay = monthOf(this.clock.now()) % 12 === MAY;
    const plan = event === Event.exchange && isMay ? CARNATION_PLAN : PLANS[event];
    // With 50 days gone, a fourteen-day plan has 50 % 14 = 8 days passed: today is day 9 and the
    // run began 8 days ago.
    const passed = (this.today - this.since) % plan.days;
    return { plan, currentDay: passed + 1, firstDay: this.today - passed };
  }

  /**
   * A player without a record gets a fresh empty part, which isn't stored until `pay` puts it.
   */
  private partOf(playerId: string, activityId: number): Part {
    return this.parts.get(`${playerId}:${activityId}`) ?? { coins: 0, taken: {}, bought: {} };
  }

  /**
   * Expects `part` with the prize already marked or the price already taken off, and adds coins if
   * the reward is made of them.
   */
  private pay(playerId: string, activityId: number, part: Part, reward: Reward): void {
    const { type, productId = 0, quantity } = reward;
    // Owned props are refused before the transaction, so neither the changed part nor a reward is
    // written.
    if (type === RewardType.prop && this.ctx.service(Inventory).count(playerId, productId) > 0)
      refuse('您已拥有该物品');
    const coins = part.coins + (type === RewardType.exchangeCoin ? quantity : 0);
    // Part and reward are written together; apart, a failure between them could mark a prize as
    // taken without paying it, or pay it twice.
    this.db.transaction(() => {
      this.parts.put(`${playerId}:${activityId}`, { ...part, coins });
      grant(this.ctx, playerId, reward, DMallSignType.WORK_SIGN_IN);
    });
  }

  private loginDays(playerId: string): number[] {
    return this.ctx.service(Logins).timesOf(playerId).map(dayOf);
  }

  /**
   * Task ids carry the day in their tens: the second task of day 3 is 31. They start at 10 and so
   * stay clear of the cumulative ids 1 to 3.
   */
  private dayTasks(playerId: string, activityId: number, day: number): Task[] {
    const { plan, firstDay } = this.run(activityId);
    const date = firstDay + day - 1;
    const done = {
      [login]: this.loginDays(playerId).filter((one) => one === date).length,
      [games]: this.gamesPlayed.get(`${playerId}:${date}`) ?? 0,
    };
    return plan.daily.map(([kind, needed, ...choices], index) => ({
      taskId: day * 10 + index,
      kind,
      needed,
      choices,
      done: done[kind],
    }));
  }

  private cumulativeTasks(playerId: string, activityId: number): Task[] {
    const { plan, firstDay } = this.run(activityId);
    // The set counts several logins on one day once. The upper bound leaves out logins recorded
    // while the clock was ahead.
    const done = new Set(this.loginDays(playerId).filter((date) => date >= firstDay && date <= this.today)).size;
    return plan.cumulative.map(([kind, needed, ...choices], index) => ({
      taskId: index + 1,
      kind,
      needed,
      choices,
      done,
    }));
  }

  private tasksSoFar(playerId: string, activityId: number): Task[] {
    const daily = daysUpTo(this.run(activityId).currentDay).flatMap((day) => this.dayTasks(playerId, activityId, day));
    return [...daily, ...this.cumulativeTasks(playerId, activityId)];
  }

  /**
   * `receiveStatus` is 1 for the choice that was taken and 0 for the rest, so the client can tell
   * which one it was.
   */
  private describe(playerId: string, activityId: number, { taskId, needed, done, choices }: Task): ActivityTask {
    const taken = this.partOf(playerId, activityId).taken[taskId];
    const activityTaskPrizeVOS = choices.map((reward, choice) => ({
      prizeId: prizeIdOf(taskId, choice),
      prizeName: reward.name,
      prizeQuantity: reward.quantity,
      prizeType: reward.type,
      icon: pictureOf(this.ctx, reward),
      receiveStatus: Number(taken === prizeIdOf(taskId, choice)),
    }));
    return { taskId, logins: needed, userLogins: done, activityTaskPrizeVOS };
  }
}

import { CSocket } from '#net/socket/socket.ts';
import { GameOp } from '#protocol/operations.ts';
import { AuthStatus } from '#protocol/replies/profile.ts';
import { type Random, seededRandom } from '#rules/opponent.ts';
import { Games } from '#server/game/games.ts';
import { lifecycle } from '../../../src/app/lifecycle.ts';
import { FPushMessage } from '../../../src/app/links/pushes.ts';
import { FRout } from '../../../src/app/links/routes.ts';
import { pick } from '../moves.ts';
import type { Rival } from '../rival.ts';
import { labelOf, World } from '../world.ts';
import { PEOPLE } from './people.ts';
import {
  clearView,
  findDeadGame,
  findFalseBalance,
  findFalseFailure,
  findLoneWait,
  findLostExam,
  findStaleQuestion,
  makeMove,
  watchEnds,
} from './rules.ts';
import { competitionCode, THEMES, type Theme } from './themes.ts';

const RESTS = 4;
const STEPS = 8;
const PAUSES = [50, 50, 300, 900, 900, 2500, 8000];
const TRAPS = [
  GameOp.QUICK_JOIN,
  GameOp.NEW,
  GameOp.START,
  GameOp.GAME,
  GameOp.AGAIN,
  GameOp.MOVE,
  GameOp.GAME_END,
  GameOp.RESIGN,
  GameOp.CLUB_SEAT,
  GameOp.CLUB_GAME_START,
  GameOp.JOIN_MATCH_ARRANGE,
  GameOp.GAME_START,
] as const;
const LATE_MS = [500, 3000, 12_000];
/** These end the visit or reload the page. */
const AVOIDED = /刷新|重新加载|退出登录|切换|注销|退出账号/;
const ANSWERS = /^btn_(ok|agree|cancel|refuse|confirm|fight_again|ready|start|bottom|create|left|right)$/;
const WAY_OUT =
  /返回|关闭|离开|退出|取消|跳过|解散|进入|收起|收下|继续|拒绝|认输|确定|同意|保存|更多|知道了|稍后|下次|再想想|^ *否 *$/;
const LONGEST_WAY_OUT = 150;

type Act = () => unknown;

const isStep = (control: HTMLElement, step: string) => {
  const [name, text = ''] = step.split(':');
  return control.dataset.name === name && labelOf(control).includes(text);
};

/** Random steps of a player, of the others and of the line. Everything in it follows from its seed. */
export class Round {
  readonly trail: string[] = [];
  private readonly ends: ReturnType<typeof watchEnds>;
  /** Some stand here several times, to be drawn more often. */
  private readonly acts: [name: string, act: Act][];

  private constructor(
    private readonly world: World,
    private readonly rival: Rival,
    private readonly random: Random,
    private readonly theme: Theme,
  ) {
    const { line } = world;
    this.ends = watchEnds(world);
    this.acts = [
      ...Array<[string, Act]>(9).fill(['tap', () => this.tap()]),
      ...Array<[string, Act]>(3).fill(['move', () => makeMove(world, random)]),
      ['back', () => world.back()],
      ['cut', () => line.up && line.cut()],
      ['silence', () => line.up && line.silence()],
      ['restore', () => !line.up && line.restore()],
      ['trap', () => this.setTrap()],
      ['doom', () => this.doomRequest()],
      ['doom', () => this.doomRequest()],
      ['background', () => this.leaveApp()],
      ['link', () => this.openLink()],
      ['push', () => FPushMessage.onReceiveMessage(JSON.stringify({ t: 22, i: competitionCode(world) }))],
      ['reload', () => random() < 0.3 && this.reload()],
      ...Object.entries(PEOPLE).map(([name, act]): [string, Act] => [name, () => act(world, rival)]),
    ];
  }

  /** Plays one round. Gives the faults, each with what led to it. */
  static async play(seed: number): Promise<string | undefined> {
    const random = seededRandom(seed);
    const theme = pick(THEMES, random);
    const world = await World.open({
      goldCoin: 50_000,
      goldIngot: 5000,
      feather: 5000,
      authStatus: AuthStatus.SUCCESS,
    });
    await world.server.control('game/house', { joins: random() < 0.5 });
    await world.server.control('game/checks', { bringNews: true });
    const round = new Round(world, await world.rival(theme.kind), random, theme);
    const fault = await round.run();
    return fault && `${fault}\n  ${theme.way}: ${round.trail.join(', ')}\n  ${world.describe()}`;
  }

  private async run(): Promise<string | undefined> {
    await this.theme.prepare?.(this.world);
    await this.arrive();
    for (let rest = 0; rest < RESTS; rest++) {
      for (let step = 0; step < STEPS; step++) await this.step();
      const fault = await this.rest();
      if (fault) return fault;
      this.trail.push('rest');
    }
    return this.leave();
  }

  /** As far as the theme leads. */
  private async arrive(): Promise<void> {
    const { world, theme } = this;
    for (const step of theme.way.split(' ')) {
      const control = world.controls.find((each) => isStep(each, step));
      if (control) await world.press(control);
      await world.pass(control ? 1000 : 0);
    }
  }

  private async step(): Promise<void> {
    const { random, acts, trail } = this;
    const [name, act] = pick(acts, random);
    const place = trail.length;
    const done = await act();
    if (done !== false) trail.splice(place, 0, name);
    await this.world.pass(pick(PAUSES, random));
  }

  /** On the way of the round's theme if there is one, else anything within reach. */
  private async tap(): Promise<boolean> {
    const { world, random, theme } = this;
    const buttons = world.controls.filter((control) => control.matches('button') && !AVOIDED.test(labelOf(control)));
    const onWay = buttons.filter((button) => theme.way.split(' ').some((step) => isStep(button, step)));
    const answers = buttons.filter(({ dataset }) => ANSWERS.test(dataset.name ?? ''));
    const draw = random();
    const choice = (draw < 0.5 && onWay.length && onWay) || (draw < 0.85 && answers.length && answers) || buttons;
    if (choice.length === 0) return false;
    const control = pick(choice, random);
    this.trail.push(`[${control.dataset.name}]`);
    await world.press(control);
    return false;
  }

  private setTrap(): void {
    const { world, random } = this;
    const [op, way] = [pick(TRAPS, random), pick(['up', 'down'] as const, random)];
    if (random() < 0.5) world.line.cutAt(op, way);
    else world.line.hold(op, way, pick(LATE_MS, random));
    this.trail.push(`(${GameOp[op]} ${way})`);
  }

  private doomRequest(): void {
    const { world, random } = this;
    world.line.doom('api/', random() < 0.7 ? 'answer lost' : pick(LATE_MS, random), { posts: random() < 0.7 });
  }

  /** To somebody's running game, or to the rival's room. */
  private openLink(): void {
    const { world, rival } = this;
    const table = world
      .service(Games)
      .all()
      .find(({ isPlaying, game }) => isPlaying || game.room?.creator === rival.id);
    if (table) FRout.webReq({ t: '2', m: String(table.game.terms.kind), n: table.game.room?.code ?? table.id });
  }

  private async leaveApp(): Promise<void> {
    lifecycle.appDidEnterBackground();
    await this.world.pass(pick(LATE_MS, this.random));
    lifecycle.appWillEnterForeground();
  }

  /** What ended before it was not to be seen. */
  private async reload(): Promise<void> {
    await this.world.reload();
    this.ends.restart();
  }

  private async rest(): Promise<string | undefined> {
    const { world, random } = this;
    world.line.restore();
    await world.pass(20_000);
    if (CSocket.checkLoginOff()) {
      const mayReconnect = () => world.controls.some(({ textContent }) => textContent === '重新连接');
      if (!mayReconnect()) await world.tap('btn_ok', '进入');
      await clearView(world, mayReconnect);
      if (!(await world.tap('btn_ok', '重新连接'))) return 'he stays offline';
      await world.pass(5000);
    }
    return (
      this.ends.find() ??
      findStaleQuestion(world) ??
      findFalseFailure(world) ??
      (await findDeadGame(world, random)) ??
      (await findLostExam(world)) ??
      (await findLoneWait(world)) ??
      findFalseBalance(world)
    );
  }

  /** Back to the lobby by what the screens offer, without the back key. */
  private async leave(): Promise<string | undefined> {
    const { world, random } = this;
    for (let tries = 0; tries < LONGEST_WAY_OUT; tries++) {
      if (/^(HallScene|UILogin)$/.test(world.screens.at(-1) ?? '')) return undefined;
      const ways = world.controls.filter((control) => control.matches('button') && WAY_OUT.test(labelOf(control)));
      if (ways.length) await world.press(pick(ways, random));
      await world.pass(2000);
    }
    return `no way out of ${world.screens.at(-1)}, by ${world.controls
      .map((each) => `${each.dataset.name} ${labelOf(each).trim()}`)
      .join(' | ')
      .slice(0, 300)}`;
  }
}

/*
 * Plays one round from a seed. It opens a world with rivals, walks the player to a theme's place
 * and then draws steps: what he does himself, what fails, what the others do, and what ends just
 * as he agrees to it. After every ten steps the line is restored and the rules look for a fault;
 * the first one found ends the round. Without any, he must still find his way out by the buttons.
 * The watchers made in the constructor gather between rests what the rules ask for later, so
 * reloads and server restarts have to be passed on to them.
 */
import { CSocket } from '#net/socket/socket.ts';
import { AuthStatus } from '#protocol/replies/profile.ts';
import { type Random, seededRandom } from '#rules/opponent.ts';
import { Games } from '#server/game/games.ts';
import { Hub } from '#server/socket/hub.ts';
import { Hold } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { lifecycle } from '../../../src/app/lifecycle.ts';
import { FPushMessage } from '../../../src/app/links/pushes.ts';
import { FRout } from '../../../src/app/links/routes.ts';
import { pick } from '../moves.ts';
import type { Rival } from '../rival.ts';
import { labelOf, World } from '../world.ts';
import { FAULTS } from './faults.ts';
import { countGames, countRound } from './figures.ts';
import { COMERS, invite, moveForRival, PEOPLE, QUITTERS } from './people.ts';
import {
  clearView,
  findDeadGame,
  findFalseBalance,
  findFalseBoard,
  findFalseFailure,
  findLoneWait,
  findLostExam,
  findLostPlace,
  findLostText,
  findPaidOrder,
  findStaleQuestion,
  isCalled,
  isWaiting,
  makeMove,
  type Written,
  watchCalls,
  watchEnds,
} from './rules.ts';
import { codeOf, GAMES, THEMES, type Theme } from './themes.ts';

/**
 * Four rests after ten steps each make 40 steps in a round without a fault.
 */
const RESTS = 4;
const STEPS = 10;
/**
 * Repeated values weigh the draw: 50 and 900 come up twice in seven each, 8000 once. Short pauses
 * let steps run into each other before answers arrive.
 */
const PAUSES = [50, 50, 300, 900, 900, 2500, 8000];
const AWAY_MS = [500, 3000, 12_000];
/** These end the visit or reload the page. */
const AVOIDED = /刷新|重新加载|退出登录|切换|注销|退出账号/;
/**
 * Matched against the whole data-name of a control, not its label.
 */
const ANSWERS =
  /^btn_(ok|agree|cancel|refuse|confirm|fight_again|ready|start|bottom|create|left|right|submit|next|send)$/;
/**
 * Matched anywhere in a label, except 否, which must be the whole of it because it also occurs
 * inside longer words such as 是否.
 */
const WAY_OUT =
  /返回|关闭|离开|退出|取消|跳过|解散|进入|收起|收下|继续|拒绝|认输|确定|同意|保存|更多|知道了|稍后|下次|再想想|^ *否 *$/;
/**
 * Counted in tries of 2 s each, so he has 300 s of the world's time.
 */
const LONGEST_WAY_OUT = 150;
/** Only its end or the back key leads out of a gobang exam. */
const PLACES_TO_END = /^(HallScene|UILogin|GoBangExamGame)$/;

type Act = [name: string, act: () => unknown];

/**
 * A step is a name, or a name and a part of the label: btn_ok:进入 fits only a btn_ok whose label
 * contains 进入. Without the second part the text is empty, and every label contains that.
 */
const isStep = (control: HTMLElement, step: string) => {
  const [name, text = ''] = step.split(':');
  return control.dataset.name === name && labelOf(control).includes(text);
};

/** Random steps of a player, of the others and of the line. Everything in it follows from its seed. */
export class Round {
  readonly trail: string[] = [];
  private readonly ends: ReturnType<typeof watchEnds>;
  private readonly calls: ReturnType<typeof watchCalls>;
  /**
   * The last text typed since the latest rest, kept with its field so that the rule can tell
   * whether the field is still on the page.
   */
  private written: Written | undefined;
  /**
   * Found during a step but reported at the next rest, so it has to be kept until then.
   */
  private lostPlace: string | undefined;
  private readonly own: Act[];
  private readonly faults: Act[];
  private readonly others: Act[];
  private readonly quitters: Act[];

  private constructor(
    private readonly world: World,
    private readonly rivals: readonly Rival[],
    private readonly random: Random,
    private readonly theme: Theme,
    private readonly houseJoins: boolean,
  ) {
    // Both watchers are set up before the first step, since they only know what has happened after
    // that.
    this.ends = watchEnds(world);
    this.calls = watchCalls(world);
    // Twelve of the eighteen entries are taps, so two thirds of his own steps are. A reload is
    // drawn once in eighteen and then happens in three of ten cases; otherwise it gives false and
    // is not in the trail.
    this.own = [
      ...Array<Act>(12).fill(['tap', () => this.tap()]),
      ['type', () => this.type()],
      ['back', () => this.back()],
      ['background', () => this.leaveApp()],
      ['link', () => this.openLink()],
      ['push', () => FPushMessage.onReceiveMessage(JSON.stringify({ t: 22, i: codeOf(world, 'gobang-double') }))],
      ['reload', () => random() < 0.3 && this.reload()],
    ];
    // The restart is added here and not in FAULTS, because the round has to set up the new server
    // and its own watcher afterwards.
    this.faults = [
      ...Object.entries(FAULTS).map(([name, fail]): Act => [name, () => fail(world, random)]),
      ['the server restarts', () => this.restartServer()],
    ];
    // PEOPLE contains the quitters too, so they may also happen when nothing calls the player.
    this.others = Object.entries(PEOPLE).map(([name, act]) => [name, () => this.letAct(act)]);
    this.quitters = Object.entries(QUITTERS).map(([name, act]) => [
      `${name} as he agrees`,
      () => this.agreeInVain(name, act),
    ]);
  }

  /** Plays one round. Gives the faults, each with what led to it. */
  static async play(seed: number): Promise<string | undefined> {
    // Every choice of the round draws from this one source. One more or one fewer draw anywhere
    // changes all that follows, and a seed that once showed a fault may no longer do so.
    const random = seededRandom(seed);
    const theme = pick(random() < 0.5 ? GAMES : THEMES, random);
    const world = await World.open(
      { goldCoin: 50_000, goldIngot: 5000, feather: 5000, authStatus: AuthStatus.SUCCESS },
      { onDisk: true },
    );
    const newRival = () => world.rival(theme.kind, { goldCoin: 50_000 });
    const rivals = await Promise.all(Array.from({ length: theme.people ?? 1 }, newRival));
    const round = new Round(world, rivals, random, theme, random() < 0.5);
    const fault = await round.run();
    countRound(world);
    // Undefined passes through as it is. Otherwise the report adds the theme's way, the trail and
    // the state of the world.
    return fault && `${fault}\n  ${theme.way}: ${round.trail.join(', ')}\n  ${world.describe()}`;
  }

  private async run(): Promise<string | undefined> {
    await this.setServer();
    await this.theme.prepare?.(this.world, this.rivals);
    await this.arrive();
    if (this.random() < 0.8) await this.meet();
    for (let rest = 0; rest < RESTS; rest++) {
      for (let step = 0; step < STEPS; step++) await this.step();
      const fault = await this.rest();
      if (fault) return fault;
      this.trail.push('rest');
      // This text has just been checked. Later steps may rightly replace it, so the next rest must
      // not ask for it again.
      this.written = undefined;
    }
    return this.leave();
  }

  /**
   * Called again after each restart, with the same choice for the house, because the figures have
   * to listen to the new server's games.
   */
  private async setServer(): Promise<void> {
    const { server } = this.world;
    await server.control('game/house', { joins: this.houseJoins });
    await server.control('game/checks', { bringNews: true });
    countGames(this.world);
  }

  /** By the theme's way, before anything fails: a key that has another name now fails the round. */
  private async arrive(): Promise<void> {
    const { world, theme } = this;
    for (const step of theme.way.split(' ')) {
      const find = () => world.controls.find((control) => isStep(control, step));
      await world.until(find, 5000);
      await world.pass(500);
      // Looked up a second time, as the screen may have replaced the element during the pause.
      const control = find();
      if (control) await world.press(control);
    }
    await world.pass(1000);
  }

  /** Whoever he waits for comes, and they play. */
  private async meet(): Promise<void> {
    const { world } = this;
    if (!isWaiting(world)) return;
    // Every act is tried in the order of the table, and those that find nothing to do give false,
    // which does not matter here. The order does: a friend comes to the room before he agrees to
    // it.
    for (const act of Object.values(COMERS)) {
      await this.letAct(act);
      await world.pass(300);
    }
    await world.until(() => world.game);
    this.trail.push('met');
  }

  private async step(): Promise<void> {
    const { random, trail, world } = this;
    const [name, act] = this.choose();
    const place = trail.length;
    const done = await act();
    // The name goes to where the trail ended before the act, ahead of anything that the act noted
    // itself. A tap gives false, so only its button is listed.
    if (done !== false) trail.splice(place, 0, name);
    await world.pass(pick(PAUSES, random));
  }

  private choose(): Act {
    const { random, world } = this;
    if (isCalled(world) && random() < 0.3) return pick(this.quitters, random);
    // Else he would seldom be called away from what he can lose.
    if (uicenter.hold === Hold.place && random() < 0.05) return ['a friend invites him', () => this.letAct(invite)];
    // One draw shares out the step: 12 in 100 go to the faults, the next 15 to the others, and the
    // next 18 to restoring the line if it is down. With 0.3 and the line up, the last case is
    // reached instead: mostly a move while a game is on, else one of his own steps.
    const draw = random();
    if (draw < 0.12) return pick(this.faults, random);
    if (draw < 0.27) return pick(this.others, random);
    if (draw < 0.45 && !world.line.up) return ['restore', () => world.line.restore()];
    return world.game?.isPlaying && random() < 0.65 ? ['play', () => this.play()] : pick(this.own, random);
  }

  private async letAct(act: (world: World, rival: Rival) => unknown): Promise<unknown> {
    const { world } = this;
    const rival = pick(this.rivals, this.random);
    // A rival may have lost his line by an earlier act or a restart. He comes back first, since
    // the act may have to speak over his connection.
    if (!world.service(Hub).isOnline(rival.id)) await rival.comeBack(world.server);
    return act(world, rival);
  }

  private async agreeInVain(end: string, quit: (world: World, rival: Rival) => unknown): Promise<void> {
    // Once a lost place is noted, the right side is not run again, so the first finding stays
    // until the rest.
    this.lostPlace ??= await findLostPlace(this.world, end, () => this.letAct(quit));
  }

  /** They play for a while. */
  private async play(): Promise<void> {
    const { world, random } = this;
    // At most 1, 3 or 12 moves, and fewer if the game ends. The rival leaves out about one answer
    // in ten here, so the player may also try to move when it is not his turn.
    for (let left = pick([1, 3, 12], random); left > 0 && world.game?.isPlaying; left--) {
      await makeMove(world, random);
      if (random() < 0.9) await moveForRival(world);
      await world.pass(pick(PAUSES, random) / 2);
    }
  }

  /** On the way of the round's theme if there is one, else anything within reach. */
  private async tap(): Promise<boolean> {
    const { world, random, theme } = this;
    const buttons = world.controls.filter((control) => control.matches('button') && !AVOIDED.test(labelOf(control)));
    const onWay = buttons.filter((button) => theme.way.split(' ').some((step) => isStep(button, step)));
    const answers = buttons.filter(({ dataset }) => ANSWERS.test(dataset.name ?? ''));
    const draw = random();
    // An empty list counts as 0 and passes the choice on. With 0.3 he takes a button on the way,
    // or else an answer, or else any button; with 0.7 the way is not considered, and with 0.9 only
    // the full list is.
    const choice = (draw < 0.5 && onWay.length && onWay) || (draw < 0.85 && answers.length && answers) || buttons;
    if (choice.length === 0) return false;
    const control = pick(choice, random);
    this.trail.push(`[${control.dataset.name}]`);
    await world.press(control);
    return false;
  }

  private async type(): Promise<boolean> {
    const { world, random } = this;
    const fields = world.controls.filter((each) => each instanceof HTMLInputElement);
    if (fields.length === 0) return false;
    const field = pick(fields, random);
    field.value = pick(['青山', '13812345678', '5'], random);
    // Setting the value by script raises no event, so the app learns of the text only by this one.
    field.dispatchEvent(new Event('input', { bubbles: true }));
    await world.pass(100);
    // A search word is no text to lose, and a count changes by other controls too.
    if (field.dataset.written !== undefined && field.inputMode !== 'numeric')
      this.written = { field, text: field.value };
    return true;
  }

  /** To somebody's running game, or to a rival's room. */
  private back(): Promise<unknown> {
    // The key may answer a question at once.
    this.calls.look();
    return this.world.back();
  }

  private openLink(): void {
    const { world, rivals } = this;
    // A table without a room has no creator. The empty default then matches no rival.
    const isHosted = (creator = '') => rivals.some(({ id }) => id === creator);
    const tables = world.service(Games).all();
    const table = tables.find(({ isPlaying, game }) => isPlaying || isHosted(game.room?.creator));
    if (table) FRout.webReq({ t: '2', m: String(table.game.terms.kind), n: table.game.room?.code ?? table.id });
  }

  private async leaveApp(): Promise<void> {
    lifecycle.appDidEnterBackground();
    await this.world.pass(pick(AWAY_MS, this.random));
    lifecycle.appWillEnterForeground();
  }

  /** What ended before it was not to be seen. */
  private async reload(): Promise<void> {
    await this.world.reload();
    // The watcher also has to count anew from here, or it would expect the fresh page to know what
    // only the old one had heard.
    this.ends.restart();
  }

  private async restartServer(): Promise<void> {
    await this.world.restartServer(pick(AWAY_MS, this.random));
    await this.setServer();
    // The old listeners went with the old server's games. Only the listening is repeated, so that
    // the game he had come to is still remembered. The watcher of calls reads the screen and needs
    // nothing.
    this.ends.listen();
  }

  private async rest(): Promise<string | undefined> {
    const { world, random } = this;
    world.line.restore();
    // Longer than the 12 s by which a fault may delay something, so that late messages have
    // arrived before anything is judged.
    await world.pass(20_000);
    if (CSocket.checkLoginOff()) {
      const mayReconnect = () => world.controls.some(({ textContent }) => textContent === '重新连接');
      // If reconnecting is not offered yet, this tap may lead to it; its result is not needed,
      // because the next line goes on until the offer is there.
      if (!mayReconnect()) await world.tap('btn_ok', '进入');
      await clearView(world, mayReconnect);
      if (!(await world.tap('btn_ok', '重新连接'))) return 'he stays offline';
      await world.pass(5000);
    }
    // The first finding wins, and the rules after it do not run. The order matters: the check of
    // ended games reads the toasts that findFalseFailure empties, and a stale question has to be
    // noticed before findDeadGame and those after it press buttons and close dialogs.
    return (
      this.lostPlace ??
      this.ends.find() ??
      this.calls.find() ??
      findFalseBoard(world) ??
      findLostText(this.written) ??
      findStaleQuestion(world) ??
      findFalseFailure(world) ??
      (await findDeadGame(world, random)) ??
      (await findLostExam(world)) ??
      (await findLoneWait(world)) ??
      findFalseBalance(world) ??
      findPaidOrder(world)
    );
  }

  /** Back to the lobby by what the screens offer, without the back key. */
  private async leave(): Promise<string | undefined> {
    const { world, random } = this;
    for (let tries = 0; tries < LONGEST_WAY_OUT; tries++) {
      if (PLACES_TO_END.test(world.screens.at(-1) ?? '')) return undefined;
      const ways = world.controls.filter((control) => control.matches('button') && WAY_OUT.test(labelOf(control)));
      // Without a fitting button nothing is pressed, but time still passes, so a screen that
      // closes by itself gets its chance.
      if (ways.length) await world.press(pick(ways, random));
      await world.pass(2000);
    }
    // Names the top screen and what could be pressed there, cut to 300 characters.
    return `no way out of ${world.screens.at(-1)}, by ${world.controls
      .map((each) => `${each.dataset.name} ${labelOf(each).trim()}`)
      .join(' | ')
      .slice(0, 300)}`;
  }
}

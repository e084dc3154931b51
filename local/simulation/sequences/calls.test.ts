// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { DUser } from '#core/user.ts';
import { CNoticMgr } from '#net/messages/notices.ts';
import { FATES } from '#play/calls/calls.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { AuthStatus } from '#protocol/replies/profile.ts';
import { Desks } from '#server/clubs/desks.ts';
import { Editions } from '#server/competitions/editions.ts';
import { FIRST_ROUND_AFTER } from '#server/competitions/plan.ts';
import { planOf } from '#server/competitions/plans.ts';
import { Games } from '#server/game/games.ts';
import { usualTerms } from '#server/game/join-rules.ts';
import { pluginOf } from '#server/game/plugins.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { FPushMessage } from '../../../src/app/links/pushes.ts';
import { FRout } from '../../../src/app/links/routes.ts';
import type { Rival } from '../rival.ts';
import { deskOf } from '../roam/people.ts';
import { codeOf, THEMES } from '../roam/themes.ts';
import { labelOf, World } from '../world.ts';

// Whatever calls him away, wherever he is. If he agrees, he gets there; if it is over by then, or if he refuses, he is
// where he was and has what he had. A place is reached by the way of the random rounds that has these controls.
// As his game begins, the server frees his seat in a club; and nobody has two games.
const TABLE = `
  at                      by                     his own game  a round     an invitation  a link     a club's link
  a hall                  btn_teaching           led there     asked       asked          led there  led there
  a game that he watches  btn_watch_fight        led there     asked       asked          led there  led there
  a friend's room         btn_chess btn_friends  led there     asked       asked          led there  led there
  a desk of sudoku        btn_gold_fight         led there     asked       asked          led there  led there
  a level                 btn_go btn_endgame     led there     asked       asked          led there  led there
  a search                btn_gobang btn_fast    led there     afterwards  afterwards     led there  led there
  a club's seat           btn_cchess btn_assoc   -             asked       asked          told       told
  a daily puzzle          btn_everyday_fight     led there     asked       asked          led there  led there
  a daily sudoku          img_topic1             led there     asked       asked          led there  led there
  a capture level         btn_eat                asked         asked       asked          told       told
  an exam                 btn_simulation         afterwards    afterwards  declined       told       told
  a game                  btn_teaching           -             afterwards  declined       told       told
`;

const { checkers, cchess } = GameKind;
/**
 * The same room as the cchess club of the themes, so the seat he takes there and the friend's
 * table belong to one club.
 */
const CLUB = 200_003;
const ROUND = 'gobang-double';

/** He is at a place, and somebody who may call him away is about. */
class Scene {
  /**
   * Private, so that a scene can be had only from at, when he has already arrived.
   */
  private constructor(
    readonly world: World,
    readonly friend: Rival,
  ) {}

  /**
   * Walks him to the first theme whose way contains the given text, after that theme's preparation
   * with the friend as the only rival. With entered he is also signed up for ROUND, and arrives in
   * time for its beginning.
   */
  static async at(by: string, entered = false): Promise<Scene> {
    const wealth = { goldCoin: 50_000, goldIngot: 5000, feather: 5000 };
    const world = await World.open({ ...wealth, authStatus: AuthStatus.SUCCESS });
    const friend = await world.rival(checkers);
    if (entered) await world.me.post('api/match/new_sign', { competitionCode: codeOf(world, ROUND) });
    // Noted before the preparation, which may let time pass itself. A competition's preparation
    // already waits until ten seconds before its own first round, so hardly anything is left to
    // wait afterwards; for a theme without preparation nearly the whole span is left.
    const begins = Date.now() + FIRST_ROUND_AFTER;
    const { way = '', prepare } = THEMES.find((theme) => theme.way.includes(by)) ?? {};
    await prepare?.(world, [friend]);
    // The round begins once he is there.
    if (entered) await world.pass(begins - Date.now() - 10_000);
    // The first exam is free, and begins.
    for (const step of way.replace('btn_type1 btn_agree', 'btn_type0').split(' ')) {
      // A step such as "item_competition:title" is split into a name and a text. Without a colon
      // the text is empty, which every label includes, so the name alone decides.
      const [name, text = ''] = step.split(':');
      const find = () => world.controls.find((each) => each.dataset.name === name && labelOf(each).includes(text));
      await world.until(find);
      await world.pass(400);
      // Looked up again after the pause, since the screen may have drawn its controls anew and the
      // element found before may no longer be the one shown.
      const control = find();
      if (control) await world.press(control);
    }
    await world.pass(1500);
    return new Scene(world, friend);
  }

  /**
   * Recognises the wording of the questions that call him away. Other messages in the same box,
   * such as the one about a lost connection, do not match and so do not count as being asked.
   */
  get isAsked(): boolean {
    return /是否进入|对弈邀请|赛事即将开始|邀请您进入/.test(this.world.text('UISystemMessage'));
  }

  /**
   * Read from the server on each use, so that phase and dueAt are those of the moment.
   */
  get round() {
    return this.world.service(Editions).current(planOf(ROUND));
  }

  /** What he has here, and what he sees. */
  get belongings(): unknown[] {
    // Takes in the server's view, with his seat and his waiting room, as well as the client's
    // screens, gold and text. A seat lost behind an unchanged screen is therefore noticed.
    const { world } = this;
    const { playerId } = world.me;
    const top = world.screens.at(-1);
    // A game that he watches goes on.
    const isWatching = /^CChess(WatchFight|Game)$/.test(top ?? '') && !world.game;
    // Digits, "刚刚" and spaces are removed, because clocks and ages change without any loss: "剩余
    // 09:58" and "剩余 09:54" both become "剩余:". The text of a game he watches is left out
    // altogether, as it changes with the moves of others.
    const text = top && !isWatching ? world.text(top).replace(/\d+|刚刚|\s/g, '') : '';
    const seat = world.service(Desks).seatOf(playerId)?.id;
    const room = world.service(Games).waitingRoomOf(playerId)?.id;
    return [world.screens, seat, room, DUser.goldCoin, text.slice(0, 400)];
  }

  /** He goes through with it, and keeps all that he has here. */
  async losesNothing(act: () => unknown): Promise<void> {
    // Taken before the act starts, as the act may change things at once.
    const before = this.belongings;
    await act();
    // Four seconds for late effects to show; a comparison straight after the act would miss a
    // screen that closes a moment later.
    await this.world.pass(4000);
    expect(this.belongings).toEqual(before);
  }

  /**
   * Waits for the question before it taps, so a button of the same name in another message is not
   * pressed too early. The limit of 90 seconds covers a round, which is still about ten seconds
   * off when he arrives.
   */
  async answers(name: 'btn_ok' | 'btn_cancel'): Promise<void> {
    await this.world.until(() => this.isAsked, 90_000);
    await this.world.pass(500);
    await this.world.tap(name);
  }

  /** A room of the friend's, to which he may invite. */
  opensRoom(friendId?: string): { id: string; code: string } {
    const { world, friend } = this;
    // With a friendId the new room carries an invitation to that player; without one it is just a
    // room that a link can lead to. The id returned serves to take the room back with DEL, the
    // code to build a link. The room is read straight after the message, with no wait between.
    friend.say(GameOp.NEW, { tm: 600, st: 60, pst: 60, c: 0, gt: GameGt.FRIEND, friendId });
    const room = world.service(Games).waitingRoomOf(friend.id);
    return { id: room?.id ?? '', code: room?.game.room?.code ?? '' };
  }

  /** Another game must not begin meanwhile, at the desk where he was ready. */
  async readsRules(): Promise<void> {
    const { world } = this;
    // The page with the rules is the checkpoint: by then his desk must already be given up, while
    // the new game has not begun, since he has yet to agree.
    await world.until(() => world.screens.at(-1) === 'UICheckersConfirmJoin');
    await world.pass(500);
    expect(deskOf(world)).toBeUndefined();
    await world.tapThrough('btn_agree');
  }

  async plays(): Promise<void> {
    const { world } = this;
    // Both sides have to agree, the server that the game is on and the client that its screen is
    // on top. The second look after two seconds catches anything that opens over it or leads him
    // away.
    await world.until(() => world.game?.isPlaying && world.screens.at(-1) === 'CheckersGame');
    await world.pass(2000);
    expect(world.screens.at(-1)).toBe('CheckersGame');
  }
}

type Sequence = (scene: Scene) => Promise<unknown>;

/** As after a start that no screen waits for. */
async function beginGame({ world }: Scene): Promise<void> {
  // The opponent is a new rival, so the friend stays free to invite him or to open rooms
  // meanwhile.
  const { id } = await world.rival(checkers);
  const sitters = [
    { playerId: id, color: ServerColor.White },
    { playerId: world.me.playerId, color: ServerColor.Black },
  ];
  // Started directly on the server, without a room or a request from him; the client learns of it
  // only from what the server sends.
  world.service(Games).start(usualTerms(pluginOf(checkers), GameGt.FRIEND), sitters, GameOp.START);
}

/**
 * The target is the code of a room, and the kind is always checkers, like the rooms that the
 * friend opens.
 */
const openLink = (target: string) => FRout.webReq({ t: '2', m: String(checkers), n: target });

/**
 * The table is given by its serial. The link asks for the left side, because the friend takes the
 * right one.
 */
const openClubLink = (table: unknown) =>
  FRout.webReq({ t: '12', m: '客', n: String(table), c: String(CLUB), d: String(cchess), e: '茶馆', f: 'LEFT' });

/** The friend sits at a club's table. */
async function sitsInClub({ world, friend }: Scene): Promise<number> {
  // At a club's seat both have joined already through the theme's preparation, so there the
  // request goes out a second time.
  for (const { api } of [friend, { api: world.me }])
    await api.send('POST', 'api/chessroom/join', { type: cchess, roomId: CLUB });
  const desk = world.service(Desks).of(CLUB).at(-1);
  const terms = { gameTime: 600, stepTime: 60, awardTime: 3, showType: 1 };
  // The order counts: first the rule for the table, then the seat, then the joining. All three
  // messages carry the same data, and the desk is addressed by its id.
  for (const op of [GameOp.CLUB_CREATE_RULE, GameOp.CLUB_SEAT, GameOp.CLUB_JOIN_DESK])
    friend.say(
      op,
      { roomId: CLUB, tableId: desk?.id, direction: 'RIGHT', ...terms },
      { kind: cchess, groupId: String(CLUB) },
    );
  // The serial, not the id used above, since that is what the link carries.
  return desk?.serial ?? 0;
}

/** Nothing is put to him before he has done here. */
const isCalledLater = async (scene: Scene) => {
  // The comparison includes the list of screens, so a question that popped up during the four
  // seconds would fail here too, and not only one that is there at the start.
  await scene.losesNothing(() => expect(scene.isAsked).toBe(false));
  // He leaves the place, and the caller then expects the call that was held back.
  uicenter.removeShowUI(['HallScene']);
};

/**
 * The notice says that he still has an unfinished game.
 */
const isTold = (scene: Scene) => scene.world.until(() => scene.world.toasts.includes('您有尚未结束的对局'));

/** What becomes of each call. */
const SEQUENCES: Record<string, Record<string, Sequence>> = {
  'his own game': {
    // He taps nothing here; the game has to open by itself.
    async 'led there'(scene) {
      await beginGame(scene);
      await scene.plays();
    },
    async asked(scene) {
      await beginGame(scene);
      await scene.answers('btn_ok');
      await scene.plays();
    },
    async afterwards(scene) {
      await beginGame(scene);
      await isCalledLater(scene);
      await scene.plays();
    },
  },

  'a round': {
    async asked(scene) {
      await scene.answers('btn_ok');
      // The button to start may come later than the page, so its text is awaited first; after
      // three more seconds he must still be on a page of the competition.
      await scene.world.until(() => scene.world.text('CompetitionDetail').includes('开始对局'));
      await scene.world.pass(3000);
      expect(scene.world.screens.at(-1)).toMatch(/^Competition(Detail|Notice)$/);
    },
    async afterwards(scene) {
      // The round has to be under way first, or the silence that follows would prove nothing.
      await scene.world.until(() => scene.round.phase === 'playing', 90_000);
      await isCalledLater(scene);
      // From here it goes exactly as where he is asked at once.
      await SEQUENCES['a round']?.asked?.(scene);
    },
  },

  'an invitation': {
    async asked(scene) {
      const { world, friend } = scene;
      // Two invitations in a row must leave everything as it was: one whose room is taken back
      // while the question stands, so that his consent leads nowhere, and one that he refuses.
      // Only the third, after this, is followed through.
      await scene.losesNothing(async () => {
        const { id } = scene.opensRoom(world.me.playerId);
        await world.until(() => scene.isAsked);
        friend.say(GameOp.DEL, undefined, { groupId: id });
        await scene.answers('btn_ok');
        // Lets the first attempt run out, so that the next answer meets the new question and not
        // what is left of the old one.
        await world.pass(4000);
        scene.opensRoom(world.me.playerId);
        await scene.answers('btn_cancel');
      });
      expect(friend.heard(GameOp.REFUSE_INVITE)).toBeDefined();
      scene.opensRoom(world.me.playerId);
      await scene.answers('btn_ok');
      await scene.readsRules();
      await scene.plays();
    },
    async afterwards(scene) {
      scene.opensRoom(scene.world.me.playerId);
      await isCalledLater(scene);
      await scene.answers('btn_ok');
      await scene.world.tapThrough('btn_agree');
      await scene.plays();
    },
    async declined(scene) {
      scene.opensRoom(scene.world.me.playerId);
      // He answers nothing himself; the refusal reaches the friend without a tap, and his screen
      // stays as it is.
      await scene.losesNothing(() => scene.world.until(() => scene.friend.heard(GameOp.REFUSE_INVITE)));
    },
  },

  'a link': {
    async 'led there'(scene) {
      const { id, code } = scene.opensRoom();
      // The room is gone but its code is still known, which makes a link that leads nowhere. He
      // must keep his place with it before a link to a real room is tried.
      scene.friend.say(GameOp.DEL, undefined, { groupId: id });
      await scene.losesNothing(() => openLink(code));
      openLink(scene.opensRoom().code);
      await scene.readsRules();
      await scene.plays();
    },
    async told(scene) {
      await scene.losesNothing(() => openLink(scene.opensRoom().code));
      await isTold(scene);
    },
  },

  "a club's link": {
    async 'led there'(scene) {
      // Tried before the friend has sat down anywhere: he agrees to go to table 999 and still
      // loses nothing.
      openClubLink(999);
      await scene.losesNothing(() => scene.answers('btn_ok'));
      openClubLink(await sitsInClub(scene));
      await scene.answers('btn_ok');
      await scene.world.until(() => scene.world.screens.at(-1) === 'UIClubSuccess');
      await scene.world.pass(500);
      // On arrival at the club, a desk he had elsewhere must have been given up.
      expect(deskOf(scene.world)).toBeUndefined();
    },
    async told(scene) {
      openClubLink(await sitsInClub(scene));
      await scene.losesNothing(() => scene.answers('btn_ok'));
      await isTold(scene);
    },
  },
};

/**
 * Columns are separated by two or more spaces, so single spaces inside a name survive. The heading
 * gives up its first two cells, "at" and "by", and the remaining five name the calls.
 */
const [[, , ...CALLS] = [], ...PLACES] = TABLE.trim()
  .split('\n')
  .map((line) => line.trim().split(/ {2,}/));
/**
 * Each cell becomes a case with the call of its column: the first row yields "a hall", "his own
 * game", "led there", "btn_teaching". Twelve places by five calls make 60, less the two cells
 * marked "-", so 58 cases run.
 */
const CASES = PLACES.flatMap(([place = '', by = '', ...fates]) =>
  fates.map((fate, n) => [place, CALLS[n] ?? '', fate, by]),
).filter(([, , fate]) => fate !== '-');

it.each(CASES)('at %s %s: %s', async (place, call, fate, by) => {
  // Only the cases about a round sign him up; elsewhere its question would break in on the call
  // being tried.
  const scene = await Scene.at(by, call === 'a round');
  // No way leads to this place, so the game is begun once he stands in the hall.
  if (place === 'a game') await beginGame(scene);
  await scene.world.pass(1000);
  const kind = call === "a club's link" ? 'a link' : call;
  // Holds the table against the rules of the program itself, under whatever hold is in force where
  // he is now. A club's link has no entry of its own there and is looked up as a link.
  expect(FATES).toHaveProperty([kind, uicenter.hold], fate);
  const sequence = SEQUENCES[call]?.[fate];
  // A fate in the table without a sequence must fail, or the case would pass without having tried
  // anything.
  if (!sequence) throw new Error(`no sequence for ${call}: ${fate}`);
  await sequence(scene);
});

// The titles serve as the place, since the way of a competition contains its title. He is signed
// up for two competitions at once: the one whose page he is on, and ROUND.
it.each([
  ['国际象棋擂台赛', 'whose queue is open for long, he is called', true],
  ['六十四格跳棋赛', 'whose round begins, he is not called', false],
])('on the page of %s, %s to the round of another competition', async (title, _, isCalled) => {
  const scene = await Scene.at(title, true);
  await scene.world.until(() => scene.round.phase === 'playing');
  // Gives the question time to appear, which matters most in the case where it must not.
  await scene.world.pass(5000);
  expect(scene.isAsked).toBe(isCalled);
});

it('a round that is over by the time he agrees costs him nothing', async () => {
  const scene = await Scene.at('img_topic1', true);
  const { world } = scene;
  await scene.losesNothing(async () => {
    await world.until(() => scene.isAsked, 90_000);
    // Stops 500 ms before the round is due and silences the line; the next second carries the
    // clock 500 ms past that moment. So he agrees to a question that is still on his screen
    // although the round's time is up.
    await world.pass(scene.round.dueAt - Date.now() - 500);
    world.line.deaden();
    await world.pass(1000);
    await world.tap('btn_ok');
  });
});

it('a game that has ended by the time he agrees costs him nothing', async () => {
  const scene = await Scene.at('btn_eat');
  const { world } = scene;
  await scene.losesNothing(async () => {
    await beginGame(scene);
    await world.until(() => scene.isAsked);
    // The game ends on the server while the question stands, so his consent comes too late.
    world.game?.finish({ cause: 'agreed' });
    await scene.answers('btn_ok');
  });
});

it('whoever calls him away from a capture level, he is told what he gives up', async () => {
  const scene = await Scene.at('btn_eat');
  scene.opensRoom(scene.world.me.playerId);
  await scene.world.until(() => scene.isAsked);
  // The warning that the level's clock runs on has to follow the invitation within the same
  // message.
  expect(scene.world.text('UISystemMessage')).toMatch(/对弈邀请\s*本关会继续计时/);
});

it('a push that calls him to a competition which is over, or was never there, costs him nothing', async () => {
  const scene = await Scene.at('img_topic1');
  // Both codes are tried in one scene, one after the other, so the second also shows that the
  // first left nothing behind.
  for (const i of [codeOf(scene.world, 'cchess-autumn'), 'none']) {
    await scene.losesNothing(async () => {
      FPushMessage.onReceiveMessage(JSON.stringify({ t: '22', i }));
      await scene.answers('btn_ok');
    });
  }
});

it('a question that closes with the level beneath it comes again', async () => {
  const scene = await Scene.at('btn_eat');
  const { world } = scene;
  scene.opensRoom(world.me.playerId);
  await world.until(() => scene.isAsked);
  // Closes from the dialog layer without answering, so the invitation is still open and has to be
  // put to him again.
  uicenter.popStack(UILayer.dialog);
  await world.pass(1000);
  expect(scene.isAsked).toBe(true);
});

it.each(['before he answers the first', 'while he reads its rules'])(
  'a second invitation that comes %s is declined as the game begins',
  async (when) => {
    const scene = await Scene.at('btn_teaching');
    const { world } = scene;
    const second = await world.rival(GameKind.chess);
    const invites = () => second.say(GameOp.NEW, { tm: 600, c: 0, gt: GameGt.FRIEND, friendId: world.me.playerId });
    scene.opensRoom(world.me.playerId);
    // The two cases differ only in when the second invitation is sent: while the first question is
    // unanswered, or when the rules are already on screen.
    if (when.startsWith('before')) invites();
    await scene.answers('btn_ok');
    await world.until(() => world.screens.at(-1) === 'UICheckersConfirmJoin');
    if (when.startsWith('while')) invites();
    await world.tap('btn_agree');
    await scene.plays();
    // He never refuses it himself; the refusal has to come with the start of the other game.
    expect(second.heard(GameOp.REFUSE_INVITE)).toBeDefined();
  },
);

it('a link whose answer is lost, or that leads to his own room, leaves him there', async () => {
  const scene = await Scene.at('btn_chess btn_friends');
  const { world, friend } = scene;
  const own = world.service(Games).waitingRoomOf(world.me.playerId)?.game;
  // The link is built from the room he is waiting in, so following it must neither close that room
  // nor open another.
  await scene.losesNothing(() => FRout.webReq({ t: '2', m: String(own?.terms.kind), n: own?.room?.code }));
  const { id, code } = scene.opensRoom();
  friend.say(GameOp.DEL, undefined, { groupId: id });
  await scene.losesNothing(async () => {
    // Armed before the link is opened, so that the line breaks at the very request the link
    // causes. Once it is restored he still has to learn that the room is gone.
    world.line.cutAt(GameOp.GAME, 'up');
    openLink(code);
    await world.until(() => !world.line.up);
    world.line.restore();
    await world.until(() => world.toasts.includes('房间不存在或已解散'));
  });
});

it('a link that he opens while the line is down leaves him his desk until its room is found', async () => {
  const { world } = await Scene.at('btn_gold_fight');
  // Desk and screens are noted before the line is cut, to be compared at the end.
  const { deskId } = deskOf(world) ?? {};
  const { screens } = world;
  world.line.cut();
  openLink('999999');
  await world.pass(3000);
  world.line.restore();
  await world.until(() => world.toasts.includes('房间不存在或已解散'));
  await world.pass(500);
  expect([deskOf(world)?.deskId, world.screens]).toEqual([deskId, screens]);
});

it('an invitation costs him nothing while maintenance is near', async () => {
  const scene = await Scene.at('img_topic1');
  await scene.losesNothing(async () => {
    scene.opensRoom(scene.world.me.playerId);
    await scene.world.until(() => scene.isAsked);
    // Switched on only after the question has appeared, so that maintenance comes between the
    // invitation and his consent. The second tap answers the message that follows the first.
    vi.spyOn(CNoticMgr, 'getIsComingStopServer').mockReturnValue(true);
    await scene.world.tapThrough('btn_ok', 'btn_ok');
  });
});

it('a question that a countdown has covered comes back, over a dialog too', async () => {
  const scene = await Scene.at('btn_teaching');
  // Lies open beforehand, so the question has to come back above a dialog and not just above a
  // bare hall.
  uicenter.show('CheckersScoreRule', UILayer.dialog);
  scene.opensRoom(scene.world.me.playerId);
  await scene.world.until(() => scene.isAsked);
  // The text of the countdown matches none of the questions, so isAsked turns false while it
  // covers them and true again when they return.
  uicenter.createWaitBox('(1/3)自动重连中...', 3);
  await scene.world.until(() => !scene.isAsked);
  await scene.world.until(() => scene.isAsked);
});

it('an invitation does not cover the way back to a line that is gone, and comes again with it', async () => {
  const scene = await Scene.at('btn_teaching');
  const { world } = scene;
  scene.opensRoom(world.me.playerId);
  await world.until(() => scene.isAsked);
  world.line.cut();
  const canConnect = () => world.text('UISystemMessage').includes('网络连接已断开');
  await world.until(canConnect);
  // The invitation still stands during these ten seconds, which gives it ample chance to push the
  // reconnect message aside.
  await world.pass(10_000);
  expect(canConnect()).toBe(true);
  world.line.restore();
  // This tap answers the message about the connection; only the next answer is for the invitation,
  // which must have returned by then.
  await world.tap('btn_ok');
  await scene.answers('btn_ok');
  await scene.readsRules();
});

it('a friend who takes his room back and invites anew is asked about once', async () => {
  const scene = await Scene.at('btn_teaching');
  const { world, friend } = scene;
  const { id } = scene.opensRoom(world.me.playerId);
  await world.until(() => scene.isAsked);
  friend.say(GameOp.DEL, undefined, { groupId: id });
  scene.opensRoom(world.me.playerId);
  // Time for the withdrawal and the new invitation to arrive before he answers, so that a single
  // consent has to lead to the new room.
  await world.pass(1000);
  await scene.answers('btn_ok');
  await scene.readsRules();
  // This notice would mean that he had been sent to the room that was taken back.
  expect(world.toasts).not.toContain('房间不存在或已解散');
});

it('nothing else opens between his puzzle and the room for which he has left it', async () => {
  const scene = await Scene.at('btn_everyday_fight');
  const { world } = scene;
  scene.opensRoom(world.me.playerId);
  await scene.answers('btn_ok');
  await world.until(() => {
    // Checked on each pass of the wait, not just at its end, so that even a brief return to the
    // list from which he opened the puzzle fails the test.
    expect(world.controls.map(({ dataset }) => dataset.name)).not.toContain('item_question');
    return world.screens.at(-1) === 'UICheckersConfirmJoin';
  });
});

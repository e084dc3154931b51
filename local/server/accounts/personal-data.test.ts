import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import { SpinWay, type WonPrize } from '#protocol/replies/events.ts';
import { AuthStatus, CardType } from '#protocol/replies/profile.ts';
import { HOUR } from '../calendar.ts';
import { Lottery } from '../events/lottery.ts';
import { Inventory } from '../shop/inventory.ts';
import type { PlayerCaller } from '../testing/caller.ts';
import type { Harness } from '../testing/harness.ts';
import { testServer } from '../testing/server.ts';
import { Accounts } from './accounts.ts';

const type = GameKind.cchess;
const NAME = '顾青山';
const MOBILE = '13812345678';
const ID_NUMBER = '33010219900101123X';
const CELADON_BOARD = 302;
const DELIVERED_PRIZE = 2;
/** Enough of a PNG to be taken for one. */
const [OWN_PHOTO, COMMON_PHOTO] = ['iVBORw0KGgoAAAAB', 'iVBORw0KGgoAAAAC'];

const upload = (who: PlayerCaller, imgStr: string) => who.post<string>('api/picture/uploadByBase64', { imgStr });

/** Puts the player's name or number into every form that takes one. */
async function fillEverything(server: Harness, me: PlayerCaller, friend: PlayerCaller): Promise<void> {
  const [photo, common] = [await upload(me, OWN_PHOTO), await upload(me, COMMON_PHOTO)];
  const card = { cardFrontImg: photo, cardReverseImg: common };
  const application = {
    authType: 1,
    certificatePic: photo,
    idCard: ID_NUMBER,
    mobile: MOBILE,
    name: NAME,
    rank: '一级',
  };
  await me.post('api/player/update', { nick_name: NAME });
  await me.post('api/player/valid_id', { ct: CardType.other, name: NAME, id: ID_NUMBER, ...card });
  await me.post('api/feedback/open/post', { IDCard: ID_NUMBER, contact: MOBILE, pic1: photo, pic2: common });
  await me.post('api/feedback', { gameType: type, content: NAME, pic1: photo });
  await me.post('api/player/bindJl', { phone: MOBILE, eventCode: 'abcd' });
  await me.post('api/im/cid', { cid: MOBILE });
  await me.post('api/player/chessBook/save', { type, title: NAME, chessBook: '1.' });
  await me.post('api/playerCertification/audit', { ...application, type });
  await me.get('api/friends/add', { friend_id: friend.playerId });
  await friend.get('api/friends/save', { friend_id: me.playerId });
  await me.get('api/friends/sendmsg', { friendsId: friend.playerId, content: NAME });
  server.service(Lottery).pick = () => DELIVERED_PRIZE;
  await me.get('api/lottery/getSpins', { way: SpinWay.share, code: '1' });
  const { id } = await me.get<WonPrize>('api/lottery/luck_draw');
  await me.post('api/lottery/saveAddress', { id, address: '杭州', addressee: NAME, mobile: MOBILE });
}

function tablesHolding({ ctx: { db } }: Harness, text: string): string[] {
  const tables = db.all<{ name: string }>("SELECT name FROM sqlite_master WHERE type = 'table'");
  return tables
    .map(({ name }) => name)
    .filter((name) => JSON.stringify(db.all(`SELECT * FROM ${name}`)).includes(text));
}

test('a deleted account leaves no name, number or photo, and no place in the lists', async () => {
  const server = await testServer();
  const [me, friend] = [server.login({ mobile: MOBILE }), server.login()];
  await fillEverything(server, me, friend);
  await upload(friend, COMMON_PHOTO);

  await me.post('api/player/logoff');
  expect([NAME, MOBILE, ID_NUMBER, OWN_PHOTO].flatMap((text) => tablesHolding(server, text))).toEqual([]);
  expect(tablesHolding(server, COMMON_PHOTO)).toEqual(['pictures']);
  const ranking = await friend.get('api/match/ranking', { type, gameType: 1, offset: 0, count: 100 });
  expect(JSON.stringify(ranking)).not.toContain(me.player.nickName);
});

test('what a player has changed is there after a restart, and what was waiting still falls due', async () => {
  const dataDir = mkdtempSync(join(tmpdir(), 'pinglan-'));
  onTestFinished(() => rmSync(dataDir, { recursive: true }));
  const server = await testServer({ dataDir });
  const [me, friend] = [server.login({ mobile: MOBILE }), server.login()];
  await fillEverything(server, me, friend);
  await me.get('api/sign/report');
  server.service(Accounts).setPassword(me.playerId, 'secret1');
  server.service(Inventory).lend(me.playerId, CELADON_BOARD, HOUR);
  await me.get('api/player/backPackUpdate', { propsId: CELADON_BOARD });
  const look = () =>
    Promise.all([
      me.get('api/player/detail'),
      me.get('api/player/auth/info'),
      me.get('api/player/chessBook/list', { type, page: 1, size: 20 }),
      me.get('api/playerCertification/getLastAuditStatus', { type }),
      me.get('api/lottery/record', { page: 1, size: 20 }),
      me.get('api/sign/signInfo'),
      friend.get('api/friends/list'),
      friend.get('api/friends/news_list'),
    ]);
  const before = await look();

  await server.restart();
  expect(await look()).toEqual(before);
  expect(server.service(Accounts).hasPassword(me.playerId, 'secret1')).toBe(true);

  server.advance(HOUR);
  expect(await me.get('api/player/auth/info')).toMatchObject({ authStatus: AuthStatus.SUCCESS });
  expect(await me.get('api/playerCertification/getRank', { type })).toEqual({ rank: '一级' });
  expect(me.player.skins[type].boardNum).toBe('style0');
});

/*
 * Spreads one player's personal data over the server's features, then tests what deletion removes
 * and what a restart keeps. The fill functions work through the public requests where they can and
 * call services directly for payment, awards and the prize draw. For deletion, tablesHolding
 * searches the whole database for the texts before and after; a feature is covered only if a fill
 * function stores one of those texts through it. The restart test needs just fillProfile and
 * compares the replies to the same requests on both sides of the restart.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { DocumentKind } from '#protocol/athletes.ts';
import { CertificateGoBangType, OTHER_ORGANISATION } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { CardOrder } from '#protocol/replies/cards.ts';
import { type DClubTableInfo, TABLE_OFFERS } from '#protocol/replies/clubs.ts';
import { SpinWay, type WonPrize } from '#protocol/replies/events.ts';
import { AuthStatus, CardType } from '#protocol/replies/profile.ts';
import { LEVEL_LADDER, MOCK_LADDER, PINK_RANKS } from '#protocol/sudoku-exams.ts';
import { HOUR } from '../calendar.ts';
import { COUNTDOWN_MS } from '../clubs/seating.ts';
import { Editions } from '../competitions/editions.ts';
import { planOf } from '../competitions/plans.ts';
import { Lottery } from '../events/lottery.ts';
import { Certificates } from '../exams/certificates.ts';
import { Forum } from '../forum/forum.ts';
import { Payments } from '../payments/payments.ts';
import { Inventory } from '../shop/inventory.ts';
import type { PlayerCaller } from '../testing/caller.ts';
import { GameClient } from '../testing/games.ts';
import type { Harness } from '../testing/harness.ts';
import { testServer } from '../testing/server.ts';
import { Accounts } from './accounts.ts';
import { SmsCodes } from './sms.ts';

const type = GameKind.cchess;
/**
 * These texts are unusual enough that finding one in a table means this player's data is there.
 * The friend must never be given any of them, or the search after the deletion would report the
 * friend's rows.
 */
const NAME = '顾青山';
const MOBILE = '13812345678';
const ID_NUMBER = '110101199003074573';
const STREET = '栖霞岭七号';
const EMAIL = 'qingshan@example.com';
const PERSON = { name: NAME, mobile: MOBILE, idCard: ID_NUMBER };
const EXAM_CARD = 'WZQ2026A';
const CELADON_BOARD = 302;
const DELIVERED_PRIZE = 2;
/** Enough of a PNG to be taken for one. */
const [OWN_PHOTO, COMMON_PHOTO] = ['iVBORw0KGgoAAAAB', 'iVBORw0KGgoAAAAC'];

const upload = (who: PlayerCaller, imgStr: string) => who.post<string>('api/picture/uploadByBase64', { imgStr });

async function fillProfile(server: Harness, me: PlayerCaller, friend: PlayerCaller): Promise<void> {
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
  // A push id would normally say nothing about a person; the mobile number is used so that the
  // search can find the row.
  await me.post('api/im/cid', { cid: MOBILE });
  await me.post('api/player/chessBook/save', { type, title: NAME, chessBook: '1.' });
  await me.post('api/playerCertification/audit', { ...application, type });
  await me.get('api/friends/add', { friend_id: friend.playerId });
  // The friend has to accept the request before the message is sent, so these three calls keep
  // their order.
  await friend.get('api/friends/save', { friend_id: me.playerId });
  await me.get('api/friends/sendmsg', { friendsId: friend.playerId, content: NAME });
  // Fixes the draw on a prize that is delivered, since only such a prize gives a reason to save an
  // address. The spin has to be earned before the draw, and the draw supplies the id that the
  // address belongs to.
  server.service(Lottery).pick = () => DELIVERED_PRIZE;
  await me.get('api/lottery/getSpins', { way: SpinWay.share, code: '1' });
  const { id } = await me.get<WonPrize>('api/lottery/luck_draw');
  await me.post('api/lottery/saveAddress', { id, address: STREET, addressee: NAME, mobile: MOBILE });
}

/** Answers the code of the card that it buys. */
async function fillOrders(server: Harness, me: PlayerCaller): Promise<string> {
  const home = { name: NAME, tel: MOBILE, address: STREET, room: '1', sex: 0 };
  // The address comes first because the order refers to it by id.
  const { id: addressId } = await me.post<{ id: number }>('api/product/save/address', home);
  await me.post('api/product/create/order', { count: 1, skuCode: 'P108-1', addressId });
  await me.post('api/player/updateAlipay', { alipayLogonid: EMAIL, name: NAME });

  const purchase = { ...PERSON, type: GameKind.go, packageType: 1, quantity: 1, area: STREET };
  const { orderNo } = await me.get<{ orderNo: string }>('api/learnCard/app/buy', purchase);
  // Settles the order on the server without a pay sheet. This has to happen before the order's
  // details are read, as the activation code returned below comes from the cards of the paid
  // order.
  server.service(Payments).settle(server.service(Payments).get(me.playerId, orderNo));
  const invoice = { type: 0, ticketTitle: NAME, email: EMAIL, companyAddress: STREET, companyTel: MOBILE };
  await me.post('api/learnCard/edit/ticket', invoice);
  await me.post('api/learnCard/request/ticket', { ...invoice, orderNo });
  const { cards } = await me.get<CardOrder>('api/learnCard/order/detail', { orderNo });
  return cards?.[0]?.activationCode ?? '';
}

async function fillApplications(server: Harness, me: PlayerCaller): Promise<void> {
  const photo = await upload(me, OWN_PHOTO);
  const higherStart = { mobile: MOBILE, realName: NAME, playerAccount: MOBILE, level: '1段', url: photo };
  await me.post('api/learnCard/level/apply', higherStart);
  await me.post('api/learn/promote/apply', { ...PERSON, certificate: photo });

  const athlete = {
    type: GameKind.sudoku,
    status: DocumentKind.mainland,
    nationality: '中国',
    location: STREET,
    level: 0,
  };
  // Taken straight from the service, which returns the code it sends, so no reply has to be
  // searched for it.
  const phoneCode = server.service(SmsCodes).send(MOBILE);
  await me.post('api/sportsman/apply', { ...PERSON, ...athlete, phone: MOBILE, phoneCode });
  // Turns each answer into a form field: `name` becomes { name: 'name', inputContent: '顾青山' }.
  // Consent is added apart because its value sits under another key.
  const answers = Object.entries({ ...PERSON, sex: '1', city: '浙江省', photo, invite: '0000' });
  const forms = [
    ...answers.map(([name, inputContent]) => ({ name, inputContent })),
    { name: 'consent', consent: true },
  ];
  const competitionCode = server.service(Editions).current(planOf('gobang-city')).code;
  await me.post('api/match/new_sign', { competitionCode, forms: JSON.stringify(forms) });

  const exam = { type: GameKind.gobang, rank: 10 };
  const school = { orgId: OTHER_ORGANISATION, trainOrgId: OTHER_ORGANISATION, province: '浙江省', city: '杭州市' };
  await me.post('api/org/user/save', { ...PERSON, ...exam, ...school, area: STREET });
  await me.post('api/examine/card/record', { cipher: EXAM_CARD });
  // Awarded directly instead of by sitting an exam. The download and the paper copy requested next
  // are for this same game and rank 10, so the award has to precede them.
  server.service(Certificates).award({ playerId: me.playerId, game: GameKind.gobang, rank: 10, level: '10级' });
  await me.get('api/examine/call/certificate/download', exam);
  await me.post('api/examine/call/certificate', { ...PERSON, ...exam, org: CertificateGoBangType.hz, address: STREET });
  await me.post('api/sudoku/exam/rank/authentication', { ...PERSON, rank: LEVEL_LADDER[0], area: 0, pic: photo });
  await me.post('api/sudoku/simulation/toExamine', { ...PERSON, rank: MOCK_LADDER[PINK_RANKS.length], pic: photo });
}

/** His name gets into what belongs to others: a post's replies, a club's history, tables and games. */
async function fillCompany(server: Harness, me: PlayerCaller, friend: PlayerCaller): Promise<void> {
  const post = { title: NAME, content: MOBILE };
  await friend.post('api/forum/player/publish', { title: '求教', content: '此题何解' });
  // The reply goes under the friend's post, so the deletion has to take text out of a thread that
  // someone else started.
  const [theirs] = server.service(Forum).posts.where('playerId', friend.playerId);
  await me.post('api/forum/player/reply', { forumId: theirs?.id, content: STREET });
  await me.post('api/forum/player/publish', post);

  // Sets up a club and brings in one member. The audit setting is changed before the member joins,
  // and no approval step follows.
  const found = async (owner: PlayerCaller, member: PlayerCaller) => {
    const { roomId } = await owner.post<{ roomId: number }>('api/chessroom/create', { type });
    await owner.post('api/chessroom/audit/set', { roomId, audit: 1 });
    await member.post('api/chessroom/join', { type, roomId });
    return roomId;
  };
  // Done both ways round, so that the deleted player owns one club and is a member in another. The
  // game below is played in the friend's club.
  await found(me, friend);
  const roomId = await found(friend, me);
  // `guest` is the player who will be deleted and `host` the friend who owns the club.
  const [guest, host] = [await GameClient.enter(server, type, me), await GameClient.enter(server, type, friend)];
  const { tableId } = await me.get<DClubTableInfo>('api/chessroom/search/table', { roomId, tableSerial: 1 });
  const place = { roomId, tableId };
  // A game needs all of these steps in turn: a table is bought, the owner sets its rules, both
  // players sit down on opposite sides, and both declare themselves ready.
  await guest.send(GameOp.CLUB_BUY_DESK, { roomId, quatity: TABLE_OFFERS.counts[0], duration: TABLE_OFFERS.days[0] });
  await host.send(GameOp.CLUB_CREATE_RULE, { ...place, gameTime: 600, stepTime: 60, awardTime: 3, showType: 1 });
  await host.send(GameOp.CLUB_SEAT, { ...place, direction: 'LEFT' });
  await guest.send(GameOp.CLUB_SEAT, { ...place, direction: 'RIGHT' });
  for (const player of [host, guest]) await player.send(GameOp.CLUB_START_DESK, place);
  // The countdown runs on the server's clock, so it is skipped rather than waited for. The start
  // must have arrived before the guest resigns, as there is no game to resign from until then.
  server.advance(COUNTDOWN_MS);
  await guest.take(GameOp.CLUB_GAME_START);
  await guest.send(GameOp.RESIGN);

  const report = { type: 'behavior', uid: me.playerId, username: NAME };
  // Sent with plain fetch, as this report goes to a local address outside the players' API. It
  // puts the name into monitor_reports.
  await fetch(`${server.url}/local/monitor`, { method: 'POST', body: JSON.stringify(report) });
}

/**
 * Names the tables in which a text occurs. The list of tables comes from the database itself, so a
 * table added later is searched without a change here.
 */
function tablesHolding({ ctx: { db } }: Harness, text: string): string[] {
  const tables = db.all<{ name: string }>("SELECT name FROM sqlite_master WHERE type = 'table'");
  const drawings = db.collection<{ base64: string }>('pictures').all();
  // A name drawn into a picture cannot be recognised in base64, so the decoded contents are
  // searched as well. The photos' own texts are base64 and are found in the raw rows.
  const drawn = drawings.map(({ base64 }) => Buffer.from(base64, 'base64').toString());
  const contentOf = (name: string) => JSON.stringify([db.all(`SELECT * FROM ${name}`), name === 'pictures' && drawn]);
  return tables.map(({ name }) => name).filter((name) => contentOf(name).includes(text));
}

test('a deleted account leaves no name, number, address, code or photo in the database or the log, and no place in the lists', async () => {
  const server = await testServer();
  const [me, friend] = [server.login({ mobile: MOBILE, goldCoin: 100_000 }), server.login()];
  const logged: string[] = [];
  // Replaced before anything is filled in, so that lines printed along the way are caught too, not
  // just those of the deletion.
  server.ctx.options.print = (line) => logged.push(line);
  await fillProfile(server, me, friend);
  const cardCode = await fillOrders(server, me);
  await fillApplications(server, me);
  await fillCompany(server, me, friend);
  // The friend now has the same picture as the player. Deletion must therefore remove OWN_PHOTO
  // but keep this one, and the check below expects it in `pictures` and in no other table.
  await upload(friend, COMMON_PHOTO);
  const personal = [NAME, MOBILE, ID_NUMBER, STREET, EMAIL, cardCode, EXAM_CARD, OWN_PHOTO];
  // Lists the texts that are stored nowhere, which must be none. Without this, a fill step that
  // had stopped saving its data would let the check after the deletion pass without proving
  // anything.
  expect(personal.filter((text) => tablesHolding(server, text).length === 0)).toEqual([]);
  // These tables hold records shared with others or kept beside the account, so the name must be
  // shown to have reached them first.
  expect(tablesHolding(server, NAME)).toEqual(
    expect.arrayContaining(['club_history', 'club_desks', 'club_games', 'monitor_reports', 'pictures']),
  );

  await me.post('api/player/logoff');
  expect(personal.flatMap((text) => tablesHolding(server, text))).toEqual([]);
  expect(personal.filter((text) => logged.join().includes(text))).toEqual([]);
  expect(tablesHolding(server, COMMON_PHOTO)).toEqual(['pictures']);
  const ranking = await friend.get('api/match/ranking', { type, gameType: 1, offset: 0, count: 100 });
  expect(JSON.stringify(ranking)).not.toContain(me.player.nickName);
});

test('what a player has changed is there after a restart, and what was waiting still falls due', async () => {
  // The database needs a directory of its own to outlast the restart; it is removed again when the
  // test finishes.
  const dataDir = mkdtempSync(join(tmpdir(), 'pinglan-'));
  onTestFinished(() => rmSync(dataDir, { recursive: true }));
  const server = await testServer({ dataDir });
  const [me, friend] = [server.login({ mobile: MOBILE }), server.login()];
  await fillProfile(server, me, friend);
  await me.get('api/sign/report');
  server.service(Accounts).setPassword(me.playerId, 'secret1');
  // The board is lent for exactly the hour that passes at the end, and has to be in the inventory
  // before it can be put on.
  server.service(Inventory).lend(me.playerId, CELADON_BOARD, HOUR);
  await me.get('api/player/backPackUpdate', { propsId: CELADON_BOARD });
  // Promise.all keeps the order of its requests, so the two results can be compared place by
  // place. The last two are the friend's view, which shows that both sides of the friendship
  // survive.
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
  // Checked on the service because a stored password appears in none of the replies compared
  // above.
  expect(server.service(Accounts).hasPassword(me.playerId, 'secret1')).toBe(true);

  // The restart lies between the requests and this hour, so what falls due now must have been
  // restored from disk: the identity check succeeds, the rank from the application is granted, and
  // the lent board gives way to the default style0.
  server.advance(HOUR);
  expect(await me.get('api/player/auth/info')).toMatchObject({ authStatus: AuthStatus.SUCCESS });
  expect(await me.get('api/playerCertification/getRank', { type })).toEqual({ rank: '一级' });
  expect(me.player.skins[type].boardNum).toBe('style0');
});

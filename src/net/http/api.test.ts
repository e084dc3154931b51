// @vitest-environment happy-dom
import { describe, expect, it, vi } from 'vitest';
import { native } from '#core/native/native.ts';
import { DUser } from '#core/user.ts';
import { cardEndpoints } from '#protocol/endpoints/card.ts';
import { classroomEndpoints } from '#protocol/endpoints/classroom.ts';
import { courseEndpoints } from '#protocol/endpoints/course.ts';
import { courseOrderEndpoints } from '#protocol/endpoints/course-order.ts';
import type { Endpoint } from '#protocol/endpoints/endpoint.ts';
import { examEndpoints } from '#protocol/endpoints/exam.ts';
import { schoolEndpoints } from '#protocol/endpoints/school.ts';
import { shopEndpoints } from '#protocol/endpoints/shop.ts';
import { sudokuExamEndpoints } from '#protocol/endpoints/sudoku-exams.ts';
import { walletEndpoints } from '#protocol/endpoints/wallet.ts';
import { GameKind, GameListType } from '#protocol/kinds.ts';
import { fakeFetch } from '../testing/fake-fetch.ts';
import { LHttpAPI as api } from './api.ts';
import { methodsOf, send } from './methods.ts';

/**
 * `LHttpAPI` does not include the shop's table, so its methods are built here.
 */
const shop = methodsOf(shopEndpoints);
/**
 * The login adds the device id by itself, so the expected line needs it, encoded as in a form
 * body.
 */
const device = encodeURIComponent(native.getDeviceConfig().guid);

describe('requests', () => {
  // A line is the verb, the address and, for a post, the body. Many cases fix which values are
  // left out: a `payType` of -1 goes, but 0 stays. In the chess book list, page 0 is dropped, so
  // page 4 from `extra` survives, while its type 9 gives way to the game's 3; '&pid=7' is appended
  // untouched.
  it.each<[line: string, call: () => Promise<unknown>]>([
    ['GET api/friends/sendmsg?friendsId=7&content=a%26b%3D%E4%B8%AD', () => api.sendMessage(7, 'a&b=中')],
    ['GET api/player/detail', () => api.getPlayerDetail_API()],
    ['GET api/player/information?player_id=9', () => api.personalDetailMessage_API(0, 9)],
    [
      `POST api/login/loginByVerifyCode mobile=139&verifyCode=12&deviceUUID=${device}`,
      () => api.loginByVerifyCode_API('139', '12'),
    ],
    [
      'POST api/player/setAccountAndPassword password=p&rePassword=r',
      () => api.setAccountAndPassword_API('MOBILE', 'a', '', 'p', 'r'),
    ],
    [
      'POST api/player/setAccountAndPassword account=a&password=p&oldPassword=o',
      () => api.setAccountAndPassword_API('QQ', 'a', 'o', 'p', 'r'),
    ],
    ['POST api/player/logoff tag=', () => api.logout()],
    ['POST api/player/valid_id ct=1&id=i&name=n&urgent=0', () => api.validId_API(1, 'i', 'n', 'front', '', 0)],
    ['POST api/feedback content=c&gameType=0&pic2=two', () => api.playerSuggesst_API('c', 0, '', 'two')],
    ['POST api/behavior/record module=LOBBY', () => api.sendBehavior('LOBBY')],
    ['POST api/behavior/record type=-2&item=1&module=MODULE', () => api.sendBehavior('MODULE', -2, 1, 0)],
    [
      'GET https://up.example/api/app_version/update?os_type=20&device_type=10',
      () => api.getUpdateVersion('https://up.example/', true),
    ],
    ['GET api/game/list?size=10&page=1&type=1', () => api.reqGameList(GameListType.all, GameKind.go, 10, 1, 0)],
    [
      'GET api/chessbook/chessbook_list?type=3&page=4&size=10&older=55&pid=7',
      () => api.reqGameList(GameListType.chessbook, GameKind.chess, 10, 0, 55, { type: 9, page: 4 }, '&pid=7'),
    ],
    [
      'GET api/match/ranking?type=2&offset=0&count=20&gameType=0&state=0',
      () => api.rank_API(2, undefined, '', undefined, undefined, 0),
    ],
    [
      'POST api/check/point/pass/point {"code":"1-2","type":2,"passType":0}',
      () => api.reqCheckPointPassPoint('1-2', 2, 0),
    ],
    [
      'POST api/check/point/pass/point {"code":3,"type":2,"passType":0,"result":0}',
      () => api.reqCheckPointPassPoint(3, 2, 0, '', true),
    ],
    [
      'POST api/daily/player/submitBook [{"bookId":2,"chessBook":"b","id":1,"knowledgeName":"k","playerColor":1,"type":3}]',
      () => api.reqChessUploadBoard([{ id: 1, bookId: 2, chessBook: 'b' }], 'k', 1, 3),
    ],
    ['GET api/game/getGoSolveWrongRecord?playerId=77&type=1&pageIndex=2&pageSize=10', () => api.reqSolveLib(1, 2, 10)],
    ['POST api/player/updateAlipay alipayLogonid=logon', () => api.saveAliapy('logon', 'user')],
    ['GET api/player/myProfit?size=10', () => api.getMyGains('size=10')],
    ['POST api/network/network_list type=1&page=2&vague=&size=20', () => api.getNetworkList(1, 2)],
    ['GET api/homework/del_question?homeworkId=5&state=0', () => api.getDelQuestion(5, 0)],
    ['GET api/network/order?couponType=1&couponIdList=4&id=8', () => api.getNetworkOrder(8, 1, '4')],
    ['GET api/player/getPropsProducts?page=1&size=20&propsTyep=6', () => shop.reqItems(1, 20, 6, 0)],
    ['POST api/product/feather/pay orderNo=n', () => shop.reqFeatherPay('n', -1)],
    ['POST api/product/feather/pay orderNo=n&payType=0', () => shop.reqFeatherPay('n', 0)],
  ])('%s', async (line, call) => {
    // `reqSolveLib` takes the player from `DUser`, not from its arguments.
    DUser.playerId = '77';
    const sent = fakeFetch();
    await call();
    // Comparing the whole list also proves that the call sent one request and no more.
    expect(sent.map((request) => request.line)).toEqual([line]);
  });

  it.each(
    Object.entries({
      examEndpoints,
      sudokuExamEndpoints,
      cardEndpoints,
      walletEndpoints,
      schoolEndpoints,
      courseEndpoints,
      courseOrderEndpoints,
      classroomEndpoints,
    }),
  )('of %s are all well formed', async (_, table: Record<string, Endpoint>) => {
    const sent = fakeFetch();
    for (const [name, row] of Object.entries(table)) {
      // One distinct text per parameter: three parameters get '1', '2' and '3'.
      const args = Array.from({ length: row.params.length }, (_, index) => `${index + 1}`);
      // `Reflect.apply` takes a plain argument list, so rows with different parameters can share
      // this loop.
      await Reflect.apply(send, undefined, [row, args]);
      // `sent` grows with each row, so the last entry is this row's. If nothing was sent at all,
      // the verb is undefined and the next check fails.
      const [verb, address = '', body] = sent.at(-1)?.line.split(' ') ?? [];
      const [path, query] = address.split('?');
      // Soft checks let the loop go on, so one run names every bad row.
      expect.soft([verb, path], name).toEqual([row.verb.toUpperCase(), row.path]);
      // 'api/player/detail' passes; a doubled or trailing slash does not.
      expect.soft(path, name).toMatch(/^api(\/[\w-]+)+$/);
      // A get carries its values in the query alone, any other verb in the body alone.
      expect.soft(row.verb === 'get' ? body : query, name).toBeUndefined();
      // These words appear when a missing value or an object is turned into text, as in
      // 'id=undefined'.
      expect.soft(query ?? body ?? '', name).not.toMatch(/undefined|null|NaN|object/);
    }
  });

  it('declare their row’s content type and go to their table’s host', async () => {
    fakeFetch();
    // `LHttpAPI` is the client object itself, extended, so the spy sees what the rows send. It
    // still calls through, hence the fake fetch.
    const road = vi.spyOn(api, 'httpReq');
    await api.getPointsSchoolPoint();
    await api.getCash();
    // The school's table is built with `teach: true`, the wallet's without it. A missing argument
    // leaves 'id=', while a row without parameters passes undefined.
    expect(road.mock.calls).toEqual([
      ['api/points/school_point', 'id=', 'post', { contentType: 'application/json', teach: true }],
      ['api/player/transfer', undefined, 'get', { contentType: 'application/x-www-form-urlencoded', teach: false }],
    ]);
  });
});

describe('the user record', () => {
  it('follows the own player’s details, never another player’s', async () => {
    // The coins tell the two replies apart: 9 for a request that names a player, 5 for the own
    // one. The `uid` is needed, as a record without it is turned into a failure.
    fakeFetch((line) => ({ code: 1, result: { uid: 1, playerId: 1, goldCoin: line.includes('player_id') ? 9 : 5 } }));
    await api.getPlayerDetail_API();
    await api.getPlayerDetail_API(2);
    // Had the second reply been kept, this would be 9.
    expect(DUser.goldCoin).toBe(5);
  });

  it('takes the identity of a login before the caller hears of it, except from a channel login', async () => {
    // Only the channel login's address contains 'others', so 'u2' can come from that reply alone.
    fakeFetch((line) => ({ code: 1, result: { uuid: line.includes('others') ? 'u2' : 'u1', channel: 'MOBILE' } }));
    await api.loginByUsernameAndPassword_API('a', 'p');
    await api.loginByChannel_API('u2', 'QQ');
    // The channel login comes last, so 'u1' shows that it did not overwrite the identity.
    expect([DUser.kwemId, DUser.loginChannel]).toEqual(['u1', 'MOBILE']);
  });
});

describe('uploadPic', () => {
  // Success takes a good HTTP status, code 1 and a result together. Code 1 without a result fails,
  // and so does a complete reply under status 404; a page of HTML counts as unreadable.
  it.each([
    [
      { code: 1, result: '/p.png' },
      { ok: true, data: '/p.png' },
    ],
    [
      { code: 0, msg: '图片过大' },
      { ok: false, msg: '图片过大' },
    ],
    [{ code: 1 }, { ok: false }],
    [Response.json({ code: 1, result: 'x' }, { status: 404 }), { ok: false, httpError: { status: 404 } }],
    [new Response('<html>'), { ok: false, unreadable: true }],
  ])('counts as stored only what the server has stored (%#)', async (reply, outcome) => {
    const sent = fakeFetch(() => reply);
    // Compares only the fields listed, so an outcome may carry more.
    expect(await api.uploadPic('a+b=')).toMatchObject(outcome);
    // A bare '+' in a form body would be read as a blank and spoil the Base64, so it must travel
    // as %2B.
    expect(sent[0]?.line).toBe('POST api/picture/uploadByBase64 imgStr=a%2Bb%3D');
  });
});

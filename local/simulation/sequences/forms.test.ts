// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { DUser } from '#core/user.ts';
import { Owner } from '#engine/owner.ts';
import { DCardRequestTicket } from '#features/cards/requests.ts';
import { DUploadPromotionAuth } from '#features/wallet/partner/requests.ts';
import { DAthleteAuth } from '#games/sudoku/athletes/requests.ts';
import { DSudoExamLevelRegister } from '#games/sudoku/exams/requests.ts';
import { DChessUploadBoard } from '#halls/books/requests.ts';
import { submitApplication } from '#halls/certification/application.ts';
import { DDailyReceiveAward } from '#modes/daily/requests.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { CMall } from '#net/pay/mall.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CertifiedRole } from '#protocol/replies/certification.ts';
import { ERankType, ESudoExamLevelStage } from '#protocol/sudoku-exams.ts';
import { SmsCodes } from '#server/accounts/sms.ts';
import { Books } from '#server/books/module.ts';
import { dayOf } from '#server/calendar.ts';
import { Certifications } from '#server/certification/certifications.ts';
import { Champions } from '#server/daily/champions.ts';
import { easiestOf } from '#server/daily/questions.ts';
import { LevelExam } from '#server/exams/sudoku/level.ts';
import { VENUES } from '#server/exams/sudoku/timetable.ts';
import { register } from '#server/exams/testing/keys.ts';
import { Tries } from '#server/exams/tries.ts';
import { Payments } from '#server/payments/payments.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { World } from '../world.ts';

const PNG =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==';
const NAME = '林青山';
const PHONE = '13800000000';
const ID_CARD = '330102199003071234';
/**
 * Used for the application that a test sends and for the one that is prepared on the server before
 * a board is submitted.
 */
const CHESS_PLAYER = { authType: CertifiedRole.coach, name: NAME, mobile: PHONE, idCard: ID_CARD, rank: '一级' };

/** Time goes by until the answer is there. */
async function heard<T>(world: World, answer: Promise<T>): Promise<T> {
  // `finally` sets the flag on a rejection as well, so the wait ends in either case and the
  // failure reaches the caller through the returned promise.
  let done = false;
  void answer.finally(() => (done = true));
  await world.until(() => done);
  return answer;
}

/** What the server takes once. Each gives the request, to be sent once its answer is doomed. */
const SUBMISSIONS: Record<string, (world: World) => Promise<() => Promise<{ ok: boolean }>>> = {
  async 'api/sudoku/exam/register'(world) {
    const { playerId } = world.me;
    await register(world.server, playerId, GameKind.sudoku);
    // The registration and the try come first, since the list of exams read below is made for this
    // player.
    world.service(Tries).add(playerId, GameKind.sudoku, 1);
    // Picks an exam of the `Pre` stage that has a fee; one with a fee of 0 is passed over.
    const exam = world
      .service(LevelExam)
      .list(playerId)
      .find(({ stage, fee }) => stage === ESudoExamLevelStage.Pre && fee);
    const venue = VENUES[exam?.area ?? ERankType.WITHIN][0]?.orgId ?? 0;
    return () => DSudoExamLevelRegister.reqSudokuExamLevelRegister(exam?.examId ?? 0, venue);
  },
  async 'api/product/save/address'() {
    const home = { acquiescence: 0, name: NAME, tel: PHONE, address: '西湖区烂柯路18号', room: '3幢502', sex: 0 };
    return () => CMall.reqSaveAddress(home);
  },
  async 'api/daily/player/submitBook'(world) {
    const type = GameKind.chess;
    const { playerId } = world.me;
    const certifications = world.service(Certifications);
    // The player applies and is reviewed on the server first, so that the submission comes from a
    // certified coach.
    certifications.apply(playerId, type, { ...CHESS_PLAYER, certificatePic: '' });
    certifications.review(playerId, type);
    const chessBook = '[FEN "4k3/8/8/8/8/8/8/4K2R w K - 0 1"]';
    world.service(Books).add(playerId, { type, title: NAME, chessBook });
    // Read back after the adding, because the request takes the books in the form in which the
    // server lists them.
    const books = world.service(Books).list(playerId, type);
    return () => DChessUploadBoard.reqChessUploadBoard(books, '杀法', ServerColor.White, type);
  },
  async 'api/sportsman/apply'(world) {
    // The code has to be requested before it can be read from the server, and for the same number
    // that the application names.
    await world.server.guest.post('api/torvel/sendCode', { mobile: PHONE });
    const phoneCode = world.service(SmsCodes).lastCode(PHONE) ?? '';
    const who = { name: NAME, phone: PHONE, phoneCode, idCard: ID_CARD, status: 0, level: 0 };
    return () =>
      DAthleteAuth.applyAthleteAuth({ ...who, type: GameKind.sudoku, nationality: '中国', location: '浙江-杭州' });
  },
  async 'api/playerCertification/audit'() {
    // The application uploads its picture itself, so that upload belongs to the submission; only
    // the answer to the later `audit` is lost.
    return () => submitApplication(GameKind.chess, CHESS_PLAYER, PNG);
  },
  async 'api/learn/promote/apply'(world) {
    // Uploaded during the preparation, while answers still come through, so the submission needs
    // only the address of the picture.
    const picture = await heard(world, LHttpAPI.uploadPic(PNG));
    return () => DUploadPromotionAuth.reqUploadPromotionAuth(picture.ok ? picture.data : '', PHONE, NAME);
  },
  async 'api/learnCard/request/ticket'(world) {
    const order = { type: GameKind.go, packageType: 1, quantity: 1, name: NAME, mobile: PHONE, idCard: ID_CARD };
    const { orderNo } = await world.server
      .loginAs(world.me.playerId)
      .get<{ orderNo: string }>('api/learnCard/app/buy', order);
    const payments = world.service(Payments);
    // The order is settled before the invoice is asked for, so the request concerns a purchase
    // that has been paid.
    payments.settle(payments.get(world.me.playerId, orderNo));
    const company = { account: '', accountBank: '', companyAddress: '', companyTel: '', taxpayerId: '' };
    const invoice = {
      type: 0,
      channel: 1,
      ticketTitle: NAME,
      email: 'lin@example.com',
      remark: '',
      ...company,
    } as const;
    return () => DCardRequestTicket.getLearnCardRequestTicket(orderNo, invoice);
  },
  async 'api/daily/question/receiveAward'(world) {
    const question = easiestOf(GameKind.chess, dayOf(world.server.ctx.clock.now()));
    // The puzzle's own solution, in one move and one second, entered for today's question.
    const solve = { answer: question.puzzle.solution, moves: 1, seconds: 1 };
    world.service(Champions).enter(question, { ...solve, playerId: world.me.playerId });
    // A whole day of 24 × 3,600,000 ms goes by, so the award is claimed on the day after the
    // question.
    world.server.advance(24 * 3_600_000);
    // Renews the session.
    await heard(world, LHttpAPI.getPlayerDetail_API());
    return () => DDailyReceiveAward.reqDailyReceiveAward(GameKind.chess);
  },
};

it.each(Object.entries(SUBMISSIONS))('%s is known to have arrived when the answer is lost', async (path, prepare) => {
  const world = await World.open();
  const submit = await prepare(world);
  world.line.doom(path, 'answer lost');
  // `ok` has to be true although no answer came, and the empty list shows that the player was not
  // bothered with an error.
  expect([(await heard(world, submit())).ok, world.toasts]).toEqual([true, []]);
});

it('a corrected address is saved though the first answer and the look for it were lost', async () => {
  const world = await World.open();
  const home = { acquiescence: 0, name: NAME, tel: PHONE, address: '西湖区烂柯路18号', room: '3幢502', sex: 0 };
  world.line.doom('api/product/save/address', 'answer lost');
  // With the answer and the look at the list both gone, the app cannot know that the address was
  // saved, and the first attempt has to report a failure.
  world.line.doom('api/product/address/list', 'lost');
  expect((await heard(world, CMall.reqSaveAddress(home))).ok).toBe(false);
  // The room differs from the first attempt. An address that is already stored must not be taken
  // for this one, or the correction would be lost.
  expect((await heard(world, CMall.reqSaveAddress({ ...home, room: '3幢503' }))).ok).toBe(true);
  const saved = await heard(world, CMall.reqAddress());
  expect(saved.ok && saved.data.list?.map(({ room }) => room)).toContain('3幢503');
});

it('the back key closes nothing that has been paid for and not been heard of', async () => {
  const world = await World.open({ goldCoin: 50_000, goldIngot: 500 });
  uicenter.show('UISudokuTeach', UILayer.sceneTop);
  await world.until(() => world.text('UISudokuTeach').includes('解锁'));
  await world.tap('teach_item', '解锁');
  await world.pass(500);
  await world.tap('btn_ok');
  // Pressed straight after the purchase is confirmed, before any further time passes for its
  // answer.
  await world.back();
  await world.pass(1000);
  expect(world.screens).toContain('UISudokuTeach');
  // By now the answer has come in: the balances in the app must equal those on the server, with
  // the screen still open.
  expect([DUser.goldCoin, DUser.gem]).toEqual([world.me.player.goldCoin, world.me.player.goldIngot]);
  // Once the purchase is known, the back key works again and the two presses close the screen.
  await world.back();
  await world.back();
  expect(world.screens).not.toContain('UISudokuTeach');
});

it('the back key does not leave a form whose photos are still on their way', async () => {
  const world = await World.open();
  uicenter.show('UIChessAuth', UILayer.sceneTop, { data: { gameType: GameKind.chess } });
  await world.pass(1000);
  world.line.doom('api/picture/upload', 3000);
  // The lock lasts as long as the application runs. With the upload delayed by 3000 ms, the back
  // key pressed after 1000 ms falls within it.
  const application = uicenter.lockWhile(new Owner(), submitApplication(GameKind.chess, CHESS_PLAYER, PNG));
  await world.pass(1000);
  await world.back();
  expect(world.screens).toContain('UIChessAuth');
  // The application has to succeed after all, so the refused back key has not disturbed it.
  expect((await heard(world, application)).ok).toBe(true);
});

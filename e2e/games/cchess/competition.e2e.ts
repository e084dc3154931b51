/*
 * Plays the special kinds of Chinese chess game: a seated competition game, an open competition
 * with prizes, a rated game and a relayed one. The player under test uses the page, while the
 * rival is a `GameClient` that exchanges `GameOp` messages with the server directly.
 * `server.control` creates rounds, pushes moves and clocks, and sets how the house behaves. The
 * rival has to be watching or joined to a game before it sends to it, and the tests wait for its
 * effects on the page before they go on.
 */
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { CompetitionGames } from '#server/game/competition-games.ts';
import { pluginOf } from '#server/game/plugins.ts';
import { GameClient } from '#server/testing/games.ts';
import { expect, test } from '../../fixtures.ts';
import { chooseFromMenu, expectResult, expectStep, openGameLink, resign } from '../../support/board-game.ts';
import { enterCChessHall } from '../../support/cchess.ts';
import { move } from '../../support/pieces.ts';
import { expectToast, tapIn } from '../../support/steps.ts';

const kind = GameKind.cchess;
/**
 * Ten single moves, black first, because red has already played H2-E2. With that one they make 11,
 * past the tenth step that the smart judge asks for, and E3-E4 leaves black to move.
 */
const TEN_MORE_MOVES = 'H9-G7 H0-G2 I9-H9 I0-H0 B9-C7 C3-C4 G6-G5 B0-C2 B7-B3 E3-E4'.split(' ');

test('a competition game has its judges and an appeal, and no chat or way out', async ({
  newPlayer,
  server,
  advance,
  shot,
}) => {
  const me = await newPlayer({ phone: {}, record: { nickName: '青山' } });
  const rival = await GameClient.enter(server);
  const seats = { white: me.playerId, black: rival.playerId, title: '枰澜杯冬季象棋公开赛 第1轮' };
  const { gameId } = await server.control<{ gameId: string }>('game/competition', { kind, ...seats });
  await rival.watch(gameId);
  await openGameLink(me, kind, gameId);
  await move(me, 'H2-E2');
  await expectStep(me, 1);
  // A count of zero would also hold on a page that is still loading, so this comes after
  // `expectStep` has seen the board.
  await expect(me.screen('CChessGame').getByTestId(/^btn_(share|message)$/)).toHaveCount(0);
  await shot('competition-play');

  // Red has just moved, so the turn is the rival's. The judge may be called only after the rival's
  // move, and the smart judge not before the tenth step.
  await chooseFromMenu(me, 'btn_judge');
  await expectToast(me, '待对方落子后发起');
  await chooseFromMenu(me, 'btn_smart_judge');
  await expectToast(me, '请在第十步之后申请智能裁判');

  await rival.send(GameOp.DRAW);
  // The offer must be on screen before the clock is moved, or its time would not have begun to
  // run. Left unanswered for 15 seconds, it goes back to the rival as a refusal, `a: false`.
  await expect(me.screen('CChessSummationApply')).toBeVisible();
  await advance(15_000);
  expect((await rival.next(GameOp.CNF_DRAW)).json).toMatchObject({ a: false });

  await server.control('game/moves', { playerId: me.playerId, moves: TEN_MORE_MOVES });
  await expectStep(me, 11);
  await tapIn(me, 'CChessGame', 'btn_more');
  // An array of texts fixes the number and order of the entries too, so an added way to leave
  // would fail here.
  await expect(me.control('view_more').getByRole('button')).toHaveText([
    '认输',
    '求和',
    '呼叫裁判',
    '智能裁判',
    '设置',
    '刷新',
  ]);
  await shot('competition-menu');
  await me.tap('btn_smart_judge');
  await me.tap('btn_confirm');
  await expect(me.text('裁判将于对局结束后进行仲裁')).toBeVisible();

  await resign(me);
  await me.tap('box_rank');
  await expectResult(me, '失败');
  await me.tap('btn_appeal');
  await tapIn(me, 'UIAppealBox', 'btn_agree');
  await expectToast(me, '提交内容不能为空');
  await me.control('input_appeal').fill('对手多次离开');
  // The appeal above is six characters long, hence 6 of 100.
  await expect(me.control('label_number')).toHaveText('6/100');
  await shot('competition-appeal');
  await tapIn(me, 'UIAppealBox', 'btn_agree');
  await expectToast(me, '申诉成功');
});

test('an open competition: back after a reload, a prize and a card, and on to the next game', async ({
  newPlayer,
  server,
  shot,
}) => {
  await server.control('game/house', { joins: false });
  const round = { kind, notice: '请勿使用软件', competitionType: 1, awards: { cash: 8, card: { ct: 2 } } };
  const { code } = await server.control<{ code: string }>('game/competition', round);
  const me = await newPlayer();
  const rival = await GameClient.enter(server);
  const competitions = server.service(CompetitionGames);
  // Both players are seated straight through the service, with no join from either side. The rival
  // therefore needs the new game's id set by hand before it can resign there.
  rival.gameId = competitions.seat(competitions.round(code), me.playerId, rival.playerId).id;
  // The seating went past the page. On loading again the app finds the running game and offers to
  // resume it, which `btn_ok` accepts.
  await me.page.reload();
  await me.tap('btn_ok');
  await expect(me.text(round.notice)).toBeVisible();

  await rival.send(GameOp.RESIGN);
  await expect(me.screen('UISystemMessage')).toContainText('恭喜您获得8元');
  await shot('competition-prize');
  await me.text('我知道了').click();
  await shot('competition-card');
  await tapIn(me, 'CardRecive', 'btn_confirm');
  await me.tap('box_rank');
  await expectResult(me, '胜利');
  await shot('competition-result');

  await me.tap('btn_nextMatch');
  await expect(me.screen('MatchFight')).toContainText('象棋赛事');
  // The next game has no id known here, so the rival joins with the round's code. Its join must be
  // answered before it moves; it then opens as red and the page replies as black, which makes two
  // steps.
  rival.gameId = code;
  await rival.send(GameOp.JOIN_MATCH);
  await rival.take(GameOp.JOIN_MATCH);
  await rival.send(GameOp.MOVE, { cmd: 'H2-E2' });
  await move(me, 'H9-G7');
  await expectStep(me, 2);
});

test('a rated win shows the new rank first, and a tap leads on to the result', async ({ newPlayer, server, shot }) => {
  const me = await newPlayer({ phone: {} });
  const rival = await GameClient.enter(server);
  await server.control('game/house', { joins: false });
  await enterCChessHall(me);
  // The rival seeks first, under the ranked join rule, so that the tap on the page finds it
  // waiting. Turning the house's joining off beforehand keeps the rival as the opponent.
  await rival.seek(GameGt.RANK, pluginOf(kind).joinRules.find(({ gt }) => gt === GameGt.RANK)?.id);
  await me.tap('btn_rank_fight');
  await rival.take(GameOp.QUICK_JOIN);
  await me.tap('btn_rule');
  await expect(me.control('box_message_show')).toContainText('局时：15分钟');
  await shot('rated-rules');
  // No move has been played, and the resignation still counts as a rated win with a promotion.
  await rival.send(GameOp.RESIGN);
  await expect(me.control('img_rank')).toHaveText('升级');
  await shot('rated-rank');
  await me.tap('box_rank');
  await expect(me.control('btn_change_rival')).toBeVisible();
});

test('a relayed game shows its pushed moves and clocks, and no turn marks', async ({ newPlayer, server, shot }) => {
  const me = await newPlayer({ phone: {}, viewport: { width: 768, height: 1024 } });
  const { gameId } = await server.control<{ gameId: string }>('game/relay/start', { kind });
  // One move is pushed before the page opens the game and another afterwards, which covers both
  // the loaded position and a live update.
  await server.control('game/relay/push', { gameId, moves: ['H2-E2'] });
  await openGameLink(me, kind, gameId);
  await expectStep(me, 1);
  // Both colours have 25 seconds; colour 0 has 0 in `timesLeft` and colour 1 has 2. The page shows
  // colour 1 as 2 periods of 25 seconds and colour 0 as 00:25 of game time.
  const clocks = [0, 1].map((colorType) => ({ colorType, timeLeft: 25, timesLeft: colorType * 2 }));
  await server.control('game/relay/push', { gameId, moves: ['H9-G7'], clocks });
  await expectStep(me, 2);
  await expect(me.page.getByRole('timer')).toHaveText(['2次 25秒', '局时 00:25']);
  await expect(me.control('CircleLine')).toHaveCount(0);
  await shot('relay');
});

/*
 * Plays checkers through the pages of two or three players at once: paired by quick game, joined
 * by room code, challenged as friends, or seated in a two-game match on the small board. The
 * server harness does what the pages cannot, such as seating a match and moving time on. It also
 * gives the current position, from which a helper picks a legal move and plays it on the page.
 * That position must be read anew before each move, because the helper plays it as given and does
 * not check whose turn it is.
 */
import { checkersRule } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { FCheckersPlayControl } from '#rules/checkers/play-control.ts';
import { Games } from '#server/game/games.ts';
import { Hub } from '#server/socket/hub.ts';
import type { Harness } from '#server/testing/harness.ts';
import { expect, type Player, test } from '../../fixtures.ts';
import {
  byTurn,
  chooseFromMenu,
  expectOwnTurn,
  expectResult,
  expectStep,
  openGameLink,
  quickGame,
  resign,
  typeCode,
} from '../../support/board-game.ts';
import { expectAtBottom, forcedMove, inCheckersHall, move } from '../../support/checkers.ts';
import { expectGlimpse } from '../../support/glimpses.ts';
import { pieceAt } from '../../support/pieces.ts';
import { expectToast, setHidden, tapIn } from '../../support/steps.ts';

const kind = GameKind.checkers;

/** The player's running game, as the server has it. */
function positionOf(server: Harness, { playerId }: Player, is64 = false): FCheckersPlayControl | undefined {
  // The position is rebuilt from the text of the game's record. With no running game the result is
  // undefined, and the whole-game test takes that as the sign that play is over. For a game on the
  // small board is64 must be true.
  const text = server.service(Games).playing(playerId)?.record().b;
  return text ? FCheckersPlayControl.startData(text, { is64 }) : undefined;
}

/**
 * Takes the first move the rules offer, plays it on the page and returns once the page has counted
 * it. The position must be the player's own turn; a missing position or an empty move list throws.
 */
async function playFirstOffered(player: Player, position: FCheckersPlayControl | undefined): Promise<void> {
  const [first, ...others] = position?.getMoves() ?? [];
  if (!position || !first) throw new Error('There is no move to play');
  // This is the number of the move about to be made: after four moves step is 5, and the wait at
  // the end is for the label to leave 第4手.
  const step = position.moves.length + 1;
  // A move that is the only one offered goes through forcedMove, which takes just the starting
  // square. The pattern cuts everything from the first dash or x, so '14x23' becomes '14'.
  if (others.length > 0) await move(player, first.cmd);
  else await forcedMove(player, first.cmd.replace(/[-x].*/, ''));
  // Two captures can share their first and last squares and differ in the way between, so tapping
  // the ends does not settle which one is meant. The choice then has to be confirmed with a
  // button.
  const sameEnds = others.some(({ from, to }) => from.square === first.from.square && to.square === first.to.square);
  if (sameEnds) await player.tap('btn_confirm');
  // The check is that the old number has gone, not that the new one is there, because a quick
  // reply from the rival may already have pushed the label one further.
  await expect(player.control('label_current_hand')).not.toHaveText(`第${step - 1}手`);
}

/**
 * Seats both players by id through the server's control call, so no page takes part in the
 * pairing. The returned id is what the late player's link needs. The rule chosen here is a
 * 64-square one, which is why positions of this match are read with is64 set.
 */
async function openMatch(server: Harness, white: Player, black: Player): Promise<string> {
  const extra = { r: checkersRule.checkers64draw, gameRule: 2, drawLots: 1 };
  const round = { kind, white: white.playerId, black: black.playerId, extra, setup: { pst: 120 } };
  return (await server.control<{ gameId: string }>('game/competition', round)).gameId;
}

test('two players exchange men, agree a draw, and one refuses the rematch', async ({ newPlayer, server, shot }) => {
  // House players are kept out, so that the quick game can only pair these two with each other.
  await server.control('game/house', { joins: false });
  const [one, other] = await Promise.all([inCheckersHall(newPlayer()), inCheckersHall(newPlayer())]);
  const [white, black] = await quickGame(one, other, 'CheckersGame');
  await expectAtBottom(white, '46', '5');
  await expectAtBottom(black, '5', '46');
  await move(white, '32-28');
  await move(black, '19-23');
  await expectStep(white, 2);
  // After 32-28 19-23 white must capture from 28 over 23 to 19, and with a single move on offer
  // the starting square is enough. Black then takes back with 14x23, which leaves a black man on
  // 23 and nothing on 19.
  await forcedMove(white, '28');
  await move(black, '14x23');
  await expect(pieceAt(white, '23')).toHaveAttribute('data-piece', 'BP');
  await expect(pieceAt(white, '19')).toHaveCount(0);
  await shot('online', black);

  await chooseFromMenu(white, 'btn_peace');
  await expectToast(white, '等待对方确认...');
  await tapIn(black, 'ChessSummationApply', 'btn_agree');
  for (const player of [white, black]) await expectResult(player, '和棋');
  await white.tap('btn_fight_again');
  await tapIn(black, 'GoAgainApply', 'btn_refuse');
  await expectToast(white, '对方拒绝再来一局');
  // The refusal leaves the finished game on the page at its fourth move: 32-28, 19-23, 28x19,
  // 14x23.
  await expect(white.control('label_current_step')).toHaveText('4');

  await black.tap('btn_review');
  await chooseFromMenu(black, 'btn_appeal');
  await expect(black.screen('UIAppealBox')).toBeVisible();
});

test('a whole rated game against a house player reaches its result', async ({ newPlayer, server }) => {
  test.slow();
  const me = await inCheckersHall(newPlayer());
  await me.tap('btn_rank_fight');
  // Each look first moves the server's time on by 2500 and then reads the position. Polling it
  // therefore brings the pairing about, and in the loop the same step gives the rival time to
  // answer before the position is taken as the player's own turn.
  const game = () => {
    server.advance(2500);
    return positionOf(server, me);
  };
  await expect.poll(game).toBeDefined();
  for (let position = game(); position; position = game()) {
    await expectStep(me, position.moves.length);
    await playFirstOffered(me, position);
  }
  await expect(me.screen('CheckersResult')).toBeAttached();
  // The rank box does not come after every game. isVisible looks once without waiting, so the box
  // is tapped away only if it is already up.
  if (await me.control('box_rank').isVisible()) await me.tap('box_rank');
  // The first offered move aims at no particular ending, so the test accepts all three reasons:
  // the men are all taken, no move is left, or the rules call a draw.
  await expect(me.control('label_result')).toHaveText(/棋子被吃光|无棋可走|规则判和/);
  await expect(me.control('btn_change_rival')).toBeVisible();
});

test('a friend game is joined by its code, watched, and replayed from the records', async ({ newPlayer }) => {
  const arrive = () => inCheckersHall(newPlayer());
  const [host, guest, watcher] = await Promise.all([arrive(), arrive(), arrive()]);
  for (const control of ['btn_create_fight', 'btn_create_room', 'btn_middle']) await host.tap(control);
  // Wait for the six digits before reading the code, since textContent returns whatever the
  // element holds at that moment.
  await expect(host.control('clip_room_code')).toHaveText(/^\d{6}$/);
  for (const control of ['btn_create_fight', 'btn_join_room']) await guest.tap(control);
  await typeCode(guest, (await host.control('clip_room_code').textContent()) ?? '');
  await expect(guest.screen('UICheckersConfirmJoin')).toContainText(
    `${host.nickName}（15级棋士）邀请你对战局时：10分钟步时:1分钟(前三步120秒)步时、局时超时判负`,
  );
  await guest.tap('btn_agree');
  const [white, black] = await byTurn(host, guest);
  await move(white, '32-28');
  await expectStep(black, 1);

  await watcher.tap('btn_watch_fight');
  await watcher.control('live_item').filter({ hasText: host.nickName }).filter({ hasText: guest.nickName }).click();
  await expectToast(watcher, '对局已开始，进入观战');
  await watcher.tap('btn_left');
  await move(black, '17-21');
  await expect(watcher.control('hslider_step')).toHaveAttribute('max', '2');
  // The watcher stepped back from move 1 to the start. White's man left 32 on that move, so seeing
  // it there while the slider's maximum grows to 2 shows that the new move did not drag him
  // forward.
  await expect(pieceAt(watcher, '32')).toBeAttached();
  // Back on the newest step he follows the game again, so white's next move takes him to step 3
  // without a tap.
  await watcher.control('hslider_step').fill('2');
  await move(white, '37-32');
  await expectStep(watcher, 3);

  await chooseFromMenu(white, 'btn_setting');
  await white.tap('chatOff');
  await tapIn(white, 'CheckersSetting', 'btn_close');
  await tapIn(black, 'CheckersGame', 'btn_message');
  await black.control('input_chat').fill('好棋');
  await black.tap('btn_send');
  await expect(white.screen('CheckersGame').getByTestId('btn_message').getByTestId('badge')).toBeVisible();
  // The badge is awaited first, which proves the message has arrived; only then does the absence
  // of the chat bubble mean anything.
  await expect(white.control('view_chat_up')).toHaveCount(0);

  await resign(white);
  await expectResult(black, '胜利');
  await tapIn(black, 'CheckersResult', 'btn_back');
  await expect(black.screen('CheckersGame')).not.toBeAttached();
  await black.page.reload();
  await inCheckersHall(black);
  await black.tap('btn_review_fight');
  await black.control('record_item').filter({ hasText: white.nickName }).click();
  await expect(black.control('label_current_step')).toHaveText('3');
  await expect(pieceAt(black, '21')).toHaveAttribute('data-piece', 'BP');
});

test('a friend room stays open while its creator looks at another tab, and not once he has closed the app', async ({
  newPlayer,
  server,
  advance,
  shot,
}) => {
  server.service(Hub).awaitHeartbeats();
  const arrive = () => inCheckersHall(newPlayer());
  const [away, gone, guest] = await Promise.all([arrive(), arrive(), arrive()]);
  const openRoom = async (host: Player) => {
    for (const control of ['btn_create_fight', 'btn_create_room', 'btn_middle']) await host.tap(control);
    await expect(host.control('clip_room_code')).toHaveText(/^\d{6}$/);
    return (await host.control('clip_room_code').textContent()) ?? '';
  };
  // Both rooms are open before anything happens to their creators, so the same 15 seconds apply to
  // the hidden page and to the closed one.
  const [code, closed] = [await openRoom(away), await openRoom(gone)];
  await setHidden(away, true);
  await gone.page.close();
  await advance(15_000);
  for (const control of ['btn_create_fight', 'btn_join_room']) await guest.tap(control);
  await typeCode(guest, closed);
  await expectToast(guest, '对方已离开');
  await shot('room-gone', guest);
  await guest.tap('btn_join_room');
  await typeCode(guest, code);
  await guest.tap('btn_agree');
  // The hidden creator is shown as offline, yet his room could still be joined. The label goes
  // when his tab is visible again.
  await expect(guest.control('label_status')).toHaveText('离线');
  await setHidden(away, false);
  await expect(guest.control('label_status')).toHaveCount(0);
  await expect(away.screen('CheckersGame')).toBeVisible();
});

test('a challenged friend refuses', async ({ newPlayer }) => {
  const friend = await newPlayer();
  // The friend has to exist first, because the host's page opens straight on the room screen with
  // the friend's id in its query.
  const host = await newPlayer({ sample: 'CheckersCreateRoom', query: { friend: friend.playerId } });
  await host.tap('btn_middle');
  await friend.page.getByRole('button', { name: '拒绝' }).click();
  await expectToast(host, '好友已拒绝');
  await expect(host.screen('CheckersGame')).not.toBeAttached();
});

test('a match on the small board: the drawing, a late player, the interval and game 2', async ({
  newPlayer,
  server,
  advance,
  shot,
}) => {
  const [first, late] = await Promise.all([newPlayer({ phone: {} }), newPlayer({ phone: {} })]);
  const gameId = await openMatch(server, first, late);
  // Before it lets him watch a game, the hall calls him to his own.
  await inCheckersHall(first);
  await first.tap('btn_watch_fight');
  await first.control('live_item').first().click();
  await first.page.getByRole('button', { name: '进入对局' }).click();
  await expect(first.screen('UICheckersDrawDialog')).toContainText('第一局对局执白，将从V-XI中随机抽取一个数字');
  await shot('lots', first);
  await first.tap('btn_draw');
  await expect(first.control('label_result')).toHaveText(/^[VIX]+$/);
  await first.tap('btn_confirm');
  await expect(first.control('box_start')).toBeVisible();
  await shot('lots-waiting', first);
  server.advance(30_000);
  await expectGlimpse(first, 'drawnOpening', '本场对局的开局局面');
  await shot('lots-opening', first);
  await advance(2000);
  await expect(first.screen('UICheckersStartDialog')).not.toBeAttached();
  await expect(first.screen('CheckersGame')).toContainText('第1/2局');

  // The second player opens the link only after game 1 has begun, which is what brings up the
  // notice that he is late.
  await openGameLink(late, kind, gameId);
  await expect(late.screen('UICheckersDelayDialog')).toContainText('您已迟到');
  await shot('lots-late', late);
  await advance(6000);
  await expect(late.screen('UICheckersDelayDialog')).not.toBeAttached();
  await expectAtBottom(late, 'h8', 'a1');
  await playFirstOffered(first, positionOf(server, first, true));
  await playFirstOffered(late, positionOf(server, late, true));
  await expectStep(first, 2);
  await shot('small-board');

  await resign(first);
  await expect(first.screen('UICheckersHalf')).toContainText(/失败.*黑胜.*距第二局开始还有\d+秒/);
  await shot('interval', first);
  // A reload during the interval must lead back to the interval screen, now with the result from
  // the late player's side.
  await late.page.reload();
  await expect(late.screen('HallScene')).toBeAttached();
  await openGameLink(late, kind, gameId);
  await expect(late.screen('UICheckersHalf')).toContainText(/胜利.*黑胜/);
  await advance(30_000);
  for (const player of [first, late]) {
    await expect(player.screen('UICheckersHalf')).not.toBeAttached();
    await expect(player.screen('CheckersGame')).toContainText('第2/2局');
  }
  await expectOwnTurn(late);
  // The colours change for game 2: the late player had h8 first as black, and now has a1 first and
  // the move.
  await expectAtBottom(late, 'a1', 'h8');
  await resign(first);
  await expect(first.screen('CheckersResult')).toContainText('枰澜杯 第1轮 · 第2/2局');
  await shot('match-result', first);
});

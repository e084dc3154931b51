/*
 * Plays chess between players online: newcomers, friends with a room code, a watched game, a
 * competition and a whole game against the house player. Moves go through the pages, and the other
 * side's page, a watcher's page or the records show whether they arrived. House players are kept
 * out before every test, so quick games pair the players the test made; the last test lets them in
 * again. That test also keeps its own copy of the game, which has to match the page move by move.
 */
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { PrettyMove } from '#rules/chess/constants.ts';
import { FCGame } from '#rules/chess/game.ts';
import { Games } from '#server/game/games.ts';
import { Players } from '#server/players/players.ts';
import { GameClient } from '#server/testing/games.ts';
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
import { enterChessHall } from '../../support/chess.ts';
import { move, pieceAt, playInTurn } from '../../support/pieces.ts';
import { expectToast, tapIn } from '../../support/steps.ts';

/**
 * Compares the heights of the pieces on e1 and e8; y grows downwards, so a larger value is lower
 * on the screen. It needs a piece on both squares, so ask before the kings leave home.
 */
async function isWhiteBelow(player: Player): Promise<boolean> {
  const [white, black] = await Promise.all(['e1', 'e8'].map((square) => pieceAt(player, square).boundingBox()));
  return !!white && !!black && white.y > black.y;
}

/**
 * Capital letters stand for white pieces and small ones for black, so 'N' is a white knight and
 * 'r' a black rook.
 */
const expectPiece = (player: Player, square: string, letter: string) =>
  expect(pieceAt(player, square)).toHaveAttribute('data-piece', letter);

/** A move that allows a mate in one, or else one that sends the king out to meet it. */
function worstMove(game: FCGame): PrettyMove | undefined {
  // Scores a move by trying it on the game itself and undoing it, so the game must come out as it
  // went in. The higher the score, the worse the move.
  const folly = (candidate: PrettyMove) => {
    game.move(candidate);
    // The candidate has been played, so these are the opponent's replies, and a '#' at the end
    // marks one that mates.
    const isMated = game.moves().some((san) => san.endsWith('#'));
    // Matches plain pawn moves to the e or f file, such as e3 or f4, which open the king's way
    // out. Captures like exf4 do not fit the pattern.
    const freesKing = Number(/^[ef][3-6]$/.test(candidate.san));
    game.undo();
    // Counts ranks towards the enemy for either colour. A king going from e1 to e2 scores 2 + 3 =
    // 5, a step sideways 2 and a step back -1, against 1 for a pawn move that frees him. Allowing
    // mate adds 100 and outweighs them all.
    const advance = (Number(candidate.to[1]) - Number(candidate.from[1])) * (candidate.color === 'w' ? 1 : -1);
    return (isMated ? 100 : 0) + (candidate.piece === 'k' ? 2 + 3 * advance : freesKing);
  };
  // Promotions are left out because a move is played on the page as two squares, with no answer to
  // the choice of piece. If nothing else is left the result is undefined.
  const moves = game.moves({ verbose: true }).filter(({ promotion }) => !promotion);
  return moves.toSorted((a, b) => folly(b) - folly(a))[0];
}

test.beforeEach(({ server }) => server.control('game/house', { joins: false }));

test('newcomers follow the guide, play to mate, get their gift and play again', async ({ newPlayer, shot }) => {
  const [one, other] = await Promise.all([
    enterChessHall(newPlayer({ record: { nickName: '青山', guideState: 0 } })),
    enterChessHall(newPlayer({ record: { nickName: '听雨', guideState: 0 } })),
  ]);
  await Promise.all([one, other].map((player) => player.tap('guide_btn_fast_fight')));
  await expect(other.screen('ChessGame')).toBeVisible();
  const [white, black] = await byTurn(one, other);
  expect([await isWhiteBelow(white), await isWhiteBelow(black)]).toEqual([true, false]);

  // The shortest mate there is, four moves counting both sides, which is why the replay of this
  // game later stands at step 4 with a king in check.
  await playInTurn(white, black, ['f2-f3', 'e7-e5', 'g2-g4', 'd8-h4']);
  for (const player of [white, black]) {
    await expect(player.screen('GetItem')).toContainText('10000金币');
    // The gift has to be taken before the result can be checked, and both the loser and the winner
    // get one.
    await tapIn(player, 'GetItem', 'btn_get');
  }
  await expectResult(white, '失败');
  await expectResult(black, '胜利');
  await expect(black.page.locator('[data-last-move]')).toHaveCount(0);
  await shot('result', black);

  await white.tap('btn_fight_again');
  await tapIn(black, 'GoAgainApply', 'btn_agree');
  await expectStep(white, 0);
  await expectPiece(black, 'd8', 'q');
  await resign(black);
  await tapIn(black, 'ChessResult', 'btn_back');

  await black.tap('btn_go_manual');
  // The newest game comes first: the one black resigned, then the one he won by mate. The last
  // item is therefore the mate.
  await expect(black.control('img_result')).toHaveText(['负', '胜']);
  await shot('records', black);
  await black.control('record_item').last().click();
  await expectStep(black, 4);
  await expect(black.page.locator('[data-check]')).toHaveCount(1);
  await shot('replay', black);
});

test('friends castle, take en passant, promote to a knight and agree a draw', async ({ newPlayer, shot }) => {
  const [host, guest] = await Promise.all([enterChessHall(newPlayer()), enterChessHall(newPlayer())]);
  for (const control of ['btn_friends_fight', 'btn_create_room', 'btn_primary']) await host.tap(control);
  const code = host.screen('ChessCreateRoomSuccess').getByTestId('clip_room_code');
  await expect(code).toHaveText(/^\d{6}$/);
  for (const control of ['btn_friends_fight', 'btn_join_room']) await guest.tap(control);
  await typeCode(guest, (await code.textContent()) ?? '');
  await expect(guest.screen('UIChessConfirmJoin')).toContainText(
    new RegExp(`${host.nickName}（.+）邀请你对战局时：5分钟.+步时、局时超时判负`),
  );
  await expect(guest.control('box_player_top')).toContainText(host.nickName);
  await expect(guest.page.locator('[data-piece]')).toHaveCount(0);
  await shot('waiting', guest);
  // The back key leaves the room without refusing, so the code still opens it.
  await guest.page.keyboard.press('Escape');
  await expect(guest.screen('ChessGame')).not.toBeAttached();
  await guest.tap('btn_join_room');
  await typeCode(guest, (await code.textContent()) ?? '');
  await guest.tap('btn_agree');

  const [white, black] = await byTurn(host, guest);
  // One line prepares three special moves. e5-f6 takes the pawn on f5 in passing, g7-h8 takes the
  // rook and promotes, and moving the knight and bishop away from b8 and c8 leaves only the queen
  // between king and rook. White makes the ninth move, so black begins the next series.
  const opening = 'e2-e4 d7-d5 e4-e5 f7-f5 e5-f6 b8-c6 f6-g7 c8-e6 g7-h8';
  await playInTurn(white, black, opening.split(' '));
  await expect(white.control('view_promote')).toBeVisible();
  await shot('promotion', white);
  await white.tap('btn_knight');
  // After d8-d7 nothing stands between the king and the a8 rook, and castling puts that rook on
  // d8.
  await playInTurn(black, white, ['d8-d7', 'g1-f3', 'e8-c8']);
  for (const player of [white, black]) {
    await expectPiece(player, 'd8', 'r');
    await expectPiece(player, 'h8', 'N');
    await expect(pieceAt(player, 'f5')).toHaveCount(0);
  }

  await chooseFromMenu(white, 'btn_peace');
  await tapIn(black, 'ChessSummationApply', 'btn_refuse');
  await expectToast(white, '对方已拒绝');
  await chooseFromMenu(black, 'btn_peace');
  await tapIn(white, 'ChessSummationApply', 'btn_agree');
  for (const player of [white, black]) await expectResult(player, '和棋');
});

test('a watcher stays where he stepped back to, and a player who reloads plays on', async ({ newPlayer, shot }) => {
  const arrive = () => enterChessHall(newPlayer());
  const [one, other, watcher] = await Promise.all([arrive(), arrive(), arrive()]);
  const [white, black] = await quickGame(one, other, 'ChessGame');
  await playInTurn(white, black, ['e2-e4', 'd7-d5']);
  await watcher.tap('btn_watch_fight');
  await shot('live', watcher);
  await watcher.control('live_item').filter({ hasText: white.nickName }).filter({ hasText: black.nickName }).click();
  await expectToast(watcher, '对局已开始，进入观战');
  await expectStep(watcher, 2);
  await watcher.tap('btn_left');
  await move(white, 'e4-d5');
  await expect(watcher.control('hslider_step')).toHaveAttribute('max', '3');
  // Stepping back from move 2 undid d7-d5, so the pawn on d7 shows that the watcher is still at
  // step 1 though the game has reached 3.
  await expectPiece(watcher, 'd7', 'p');
  // Two taps go from step 1 to step 3; the third finds nothing further and brings the notice.
  for (let taps = 0; taps < 3; taps++) await watcher.tap('btn_right');
  await expectToast(watcher, '已经是最后一手了');

  await black.page.reload();
  // After the reload the player is called back to his running game by a button. His next move also
  // shows the watcher following live again.
  await black.page.getByRole('button', { name: '进入对局' }).click();
  await move(black, 'd8-d5');
  await expectPiece(watcher, 'd5', 'q');

  await resign(white);
  await expect(watcher.screen('GoGameOverBox')).toContainText('黑');
  await tapIn(watcher, 'GoGameOverBox', 'btn_refuse');
  await expectToast(watcher, '收藏成功');
});

test('a competition game has a referee and no way out, and its new rank leads on to the result', async ({
  newPlayer,
  server,
}) => {
  const kind = GameKind.chess;
  const me = await newPlayer({ phone: {} });
  const { ratings } = me.api.player;
  // Ratings of the other games are carried over, and only chess is replaced. The value is set so
  // that a single win brings the new rank checked below.
  server.service(Players).update(me.playerId, { ratings: { ...ratings, [kind]: { ability: 95, position: 0 } } });
  // The rival has no page: this client sends its operations to the server directly, as with the
  // resignation below.
  const rival = await GameClient.enter(server, kind);
  const seats = { white: me.playerId, black: rival.playerId };
  const { gameId } = await server.control<{ gameId: string }>('game/competition', { kind, ...seats });
  await rival.watch(gameId);
  await openGameLink(me, kind, gameId);
  await expectOwnTurn(me);
  await tapIn(me, 'ChessGame', 'btn_more');
  // A list of texts must match in number and order, so an extra entry such as one for leaving
  // would fail here.
  await expect(me.control('view_more').getByRole('button')).toHaveText(['认输', '求和', '呼叫裁判', '设置', '刷新']);
  await me.tap('btn_judge');
  await expectToast(me, '申请裁判');

  await rival.send(GameOp.RESIGN);
  await expect(me.control('label_afterRank')).toHaveText('14级棋士');
  await me.tap('box_rank');
  await expect(me.control('btn_appeal')).toBeVisible();
});

test('a whole game against the house player reaches its result', async ({ newPlayer, server, advance }) => {
  await server.control('game/house', { joins: true });
  const me = await enterChessHall(newPlayer());
  await me.tap('btn_fast_fight');
  // Each try moves time on by a second and looks at once, and the zero interval repeats it without
  // real waiting until the house player has joined.
  await expect(async () => {
    await advance(1000);
    expect(await me.screen('ChessGame').count()).toBe(1);
  }).toPass({ intervals: [0] });
  await expectOwnTurn(me);

  // Looked up once and kept, because the loop still asks this table whether it is playing after
  // the game may have ended.
  const table = server.service(Games).playing(me.playerId);
  const game = new FCGame();
  while (!game.game_over()) {
    // The player has the first move and so is white. With black to move there is no own move, and
    // the rest of the loop reads the rival's reply.
    const own = game.turn === 'w' ? worstMove(game) : undefined;
    if (own) {
      await move(me, `${own.from}-${own.to}`);
      game.move(own);
      continue;
    }
    const step = game.position.history.length + 1;
    // Time moves in small steps until the server has the reply. If the copy holds 5 moves, the
    // reply is step 6.
    while (table && table.game.step < step) await advance(900);
    await expectStep(me, step);
    // The mark of the last move goes when the game ends.
    if (!table?.isPlaying) break;
    const last = await me.page.locator('[data-last-move]').getAttribute('data-last-move');
    const [from = '', to = ''] = last?.split('-') ?? [];
    const promotion = (await pieceAt(me, to).getAttribute('data-piece')) ?? '';
    // The plain move is tried first and gives null when a pawn reaches the last rank without a
    // promotion. Only then is the piece now standing on the target square passed as the choice. A
    // second null means the copy and the page have parted.
    expect(game.move({ from, to }) ?? game.move({ from, to, promotion })).not.toBeNull();
  }
  await expect(me.screen('ChessResult')).toBeVisible();
});

// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { DUser } from '#core/user.ts';
import { DRoom } from '#play/model/room.ts';
import { ChatType, MsgType } from '#protocol/chat.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { World } from '../world.ts';

/**
 * The rival queues only once the player's QUICK_JOIN has passed up, with the same rule and speed,
 * so the two are matched with each other. The returned say looks up the game's id at each call.
 */
async function inGame() {
  const world = await World.open({ goldCoin: 50_000 });
  const rival = await world.rival(GameKind.chess);
  await world.tapThrough('btn_chess', 'btn_fast_fight');
  await world.until(() => world.line.passed.up.includes('QUICK_JOIN'));
  rival.say(GameOp.QUICK_JOIN, { r: DRoom.joinRule?.id, gt: GameGt.FAST });
  await world.until(() => world.screens.at(-1) === 'ChessGame');
  const say = (ct: string) =>
    rival.say(GameOp.MSG, { ct, c: ChatType.PUBLIC, t: MsgType.TEXT }, { groupId: world.game?.id });
  return { world, say };
}

// Cut on the way up, the line is unknown to the server: the draft comes back and the chat holds it
// 0 times. Cut on the way down, it has arrived: the draft stays empty and the chat shows it once,
// so it is not sent twice.
it.each([
  ['never reached the server', 'up', '请等我一下', 0],
  ['got no answer', 'down', '', 1],
] as const)('a line in the chat that %s is told from one that has arrived', async (_, way, draft, times) => {
  const { world } = await inGame();
  await world.tapThrough('btn_message');
  await world.write('input_chat', '请等我一下');
  world.line.cutAt(GameOp.MSG, way);
  await world.tap('btn_send');
  expect(world.read('input_chat')).toBe('');
  await world.pass(500);
  world.line.restore();
  await world.pass(20_000);
  // Splitting at the text gives one piece more than there are occurrences: one message makes two
  // pieces, and 2 - 1 = 1.
  expect([world.read('input_chat'), world.text('GameChat').split('请等我一下').length - 1]).toEqual([draft, times]);
});

it('the open chat shows what the rival has said while the line was down', async () => {
  const { world, say } = await inGame();
  await world.tapThrough('btn_message');
  // The cut comes before the rival speaks, so his words can reach the chat only after the line is
  // restored.
  world.line.cut();
  say('你还在吗');
  await world.pass(1000);
  world.line.restore();
  await world.until(() => world.text('GameChat').includes('你还在吗'));
});

it('a gift is paid though its answer is lost, and the balance shows it', async () => {
  const { world } = await inGame();
  await world.tapThrough('view_top_header');
  world.line.cutAt(GameOp.GIVE_GIFTS, 'down');
  await world.tapThrough('gift_1');
  await world.pass(1000);
  world.line.restore();
  await world.pass(20_000);
  expect(world.me.player.goldCoin).toBeLessThan(50_000);
  // The client's own balance must agree with the server's, although the answer that told of the
  // payment was dropped.
  expect(DUser.goldCoin).toBe(world.me.player.goldCoin);
});

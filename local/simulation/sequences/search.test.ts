// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { DRoom } from '#play/model/room.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { World } from '../world.ts';

it.each(['', 'btn_cancel_matching'])(
  'a pairing that is lost with the line is found after the next login (%s)',
  async (tap) => {
    const world = await World.open();
    const rival = await world.rival(GameKind.gobang);
    await world.tap('btn_gobang');
    await world.until(() => world.screens.includes('GoBangHall'));
    await world.tap('btn_fast_fight');
    await world.until(() => world.line.passed.up.includes('QUICK_JOIN'));

    world.line.cutAt(GameOp.QUICK_JOIN, 'down');
    rival.say(GameOp.QUICK_JOIN, { r: DRoom.joinRule?.id, gt: GameGt.FAST });
    await world.pass(500);
    expect([world.line.up, world.game?.isPlaying, world.screens.at(-1)]).toEqual([false, true, 'MatchFight']);

    if (tap) await world.tap(tap);
    await world.pass(500);
    expect(world.screens.includes('MatchFight')).toBe(!tap);
    world.line.restore();
    await world.until(() => world.screens.at(-1) === 'GoBangGame');
  },
);

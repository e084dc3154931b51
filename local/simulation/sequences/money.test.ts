// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { DUser } from '#core/user.ts';
import { GameKind } from '#protocol/kinds.ts';
import { DMallSignScene } from '#protocol/spending.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { World } from '../world.ts';

const { dialog, sceneTop } = UILayer;

it.each([
  {
    goods: 'life points',
    path: 'api/check/point/purchases',
    button: 'btn_sure',
    open: () => uicenter.show('ComEndgameHpBuyItem', dialog, { data: { type: GameKind.chess } }),
  },
  {
    goods: 'hint bags for a level',
    path: 'api/check/point/buy/tips',
    button: 'btn_sure',
    open: () => uicenter.show('ComEndgameShopBuyItem', dialog, { data: { type: GameKind.go } }),
  },
  {
    goods: 'hint bags for a game',
    path: 'api/check/point/buy/tips',
    button: 'btn_agree',
    open: () => uicenter.show('UIBuyKit', dialog, { data: { kind: GameKind.go, scene: DMallSignScene.SITUATION } }),
  },
])('$goods are paid for once, and shown as bought, when the answer is lost', async ({ path, button, open }) => {
  const world = await World.open({ goldCoin: 50_000, goldIngot: 500 });
  open();
  await world.pass(1000);
  const before = { ...world.me.player };
  world.line.doom(path, 'answer lost');
  await world.tap(button);
  await world.pass(1000);
  const { goldCoin, goldIngot } = world.me.player;
  expect([goldCoin, goldIngot]).not.toEqual([before.goldCoin, before.goldIngot]);
  expect([DUser.goldCoin, DUser.gem]).toEqual([goldCoin, goldIngot]);
  expect(world.describe()).toBe('x');
});

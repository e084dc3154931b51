// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { open } from '#halls/testing/screen.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { TestTable } from '#play/testing/table.ts';
import { GameKind, PassType } from '#protocol/kinds.ts';
import { LevelRewardType } from '#protocol/replies/levels.ts';
import { UIComEndgameFastLevel } from './map/fast-list.ts';
import type { DEndgameComData } from './map/model.ts';
import { UIComEndgameShopBuyItem } from './purchase.tsx';
import { UIEndgameIteminfo } from './rewards.tsx';
import { answer, CHAPTER } from './testing/chapters.ts';

/**
 * Ten places, evenly spaced, with the plainest look: the tests read the page and the requests, not
 * the drawing.
 */
const sceneData: DEndgameComData = {
  type: GameKind.sudoku,
  bigPointBgH: 1000,
  levelPosArr: Array.from({ length: 10 }, (_, index) => ({ left: 0, bottom: 100 * index })),
  itemRender: { width: 96, look: 'tile', heads: 'none', glow: false, namesComing: false, caption: String, open() {} },
};

/**
 * The table is made before the screen opens, and the tests read its toasts and screens. The list
 * request is mocked to give the same page at each call, and its spy is returned so that the
 * arguments can be checked.
 */
async function openFastList() {
  const table = new TestTable(GameKind.sudoku);
  const endGameLevel = { currentPoint: 13, smallPoints: [], page: 2 };
  const list = vi.spyOn(LHttpAPI, 'reqCheckPointSamllList').mockResolvedValue(answer(endGameLevel));
  return { table, list, ...(await open(new UIComEndgameFastLevel(), { endGameLevel, typeData: CHAPTER, sceneData })) };
}

// The chapter has 25 levels. The first release moves the page from 1 to 2; the second finds no
// further page, so the page stays at 2 and one toast appears.
it('moves the fast list on when it is let go at the top, up to the last level, and reloads it there', async () => {
  const { table, list, control } = await openFastList();
  // Advancing the fake timers by 0 ms lets waiting promises run. Without it the page would be read
  // before the mocked reply had been taken in.
  const release = async () => {
    control('panel_data')?.dispatchEvent(new PointerEvent('pointerup', { pointerType: 'mouse' }));
    await vi.advanceTimersByTimeAsync(0);
  };
  expect(control('item_page')?.dataset.page).toBe('1');
  await release();
  await release();
  expect([control('item_page')?.dataset.page, table.toasts]).toEqual(['2', ['到达底关']]);
  // Nothing is awaited between this event and the check below, so the reload has to send its
  // request at once.
  Dispatcher.dispatch(UI_EVENT.REFRESH_COM_ENDGAME_LEVEL);
  expect(list.mock.calls).toEqual([
    ['A', GameKind.sudoku, PassType.QUICK, 2, 30],
    ['A', GameKind.sudoku, PassType.QUICK, 3, 20],
  ]);
});

// The data carries no `smallCode`, which is what makes the screen rank the chapter and not a
// level.
it('opens the ranking of a map’s chapter', async () => {
  const { table, tap } = await openFastList();
  await tap('btn_rank');
  expect(table.screens.get('ComEndgameBigRank')?.data).toEqual({ bigPointCode: 'A', gameType: GameKind.sudoku });
});

// Here `btn_collect` is the cross. The callback must run exactly once, and the purchase must not
// be requested at all.
it('tells the opener when the sale of hints is closed by its cross, and buys nothing', async () => {
  new TestTable(GameKind.cchess);
  const buy = vi.spyOn(LHttpAPI, 'reqCheckPointBuyTips');
  const closeCallFun = vi.fn();
  await (await open(new UIComEndgameShopBuyItem(), { closeCallFun })).tap('btn_collect');
  expect([closeCallFun.mock.calls.length, buy.mock.calls.length]).toEqual([1, 0]);
});

// One screen object is opened twice, closed first by its button and then by a back press. Two
// reads in all mean one for each way out.
it('brings the balance up to date, however the reward of a level is closed', async () => {
  new TestTable(GameKind.cchess);
  const read = vi.spyOn(LHttpAPI, 'getPlayerDetail_API');
  const reward = new UIEndgameIteminfo();
  const data = { type: LevelRewardType.gold, typeNum: 50, text: '5', middleBtnText: '领取奖励' };
  await (await open(reward, data)).tap('btn_sure');
  await open(reward, data);
  reward.pressBack();
  // Gives reads that start only after a promise has settled the chance to be counted.
  await vi.advanceTimersByTimeAsync(0);
  expect(read).toHaveBeenCalledTimes(2);
});

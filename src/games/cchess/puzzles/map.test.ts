// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { DUser } from '#core/user.ts';
import { open } from '#halls/testing/screen.ts';
import { answer } from '#modes/levels/testing/chapters.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { UIEndgameGame } from './level.ts';
import { UIEndgameLevel } from './map.tsx';

// Level 3 is not in the list, yet it has a numbered button, and tapping it only brings up the
// notice. Level 2 is current and its reward waits, so a tap opens the reward's dialog. No level
// info is requested by either tap, which shows that no level was opened.
it('numbers the levels that are still to come, and shows the current one’s reward before it opens', async () => {
  const { screens, toasts } = new TestTable(GameKind.cchess);
  // A status of 1 is what holds the level back behind its reward; the type and count reach the
  // dialog as type and typeNum.
  const rewarded = { smallPointCode: '2', statusReward: 1, rewardType: 0, rewardCount: 500 };
  const levels = { currentPoint: '2', smallPoints: [{ smallPointCode: '1' }, rewarded] };
  vi.spyOn(LHttpAPI, 'reqCheckPointSamllList').mockResolvedValue(answer(levels));
  vi.spyOn(LHttpAPI, 'reqEndGameHealth').mockResolvedValue(answer({ currentHealth: 5 }));
  const ask = vi.spyOn(LHttpAPI, 'reqCheckPointInfo');
  const { control, tap } = await open(new UIEndgameLevel(), { bigPointCode: 'A' });
  expect(control('btn_level3')?.textContent).toBe('3关');
  await tap('btn_level3');
  await tap('btn_level2');
  expect([toasts, ask.mock.calls]).toEqual([['敬请期待'], []]);
  expect(screens.get('EndgameIteminfo')?.data).toMatchObject({ type: 0, typeNum: 500, text: '2' });
});

// An empty book is enough here, since the game then starts from the usual opening position with no
// moves to follow.
it('writes the player’s rank without the brackets that it has in a game', async () => {
  new TestTable(GameKind.cchess);
  // Set before the screen opens, so that the name box is drawn with it.
  DUser.cnchessRank = '业1-1';
  const codes = { bigPointCode: 'A', smallPointCode: '1', bigPointTitle: '', smallPointTitle: '' };
  const { control } = await open(new UIEndgameGame(), {
    ...codes,
    chessBook: '',
    countDown: 60,
    tips: 0,
    playerColor: 1,
  });
  expect(control('box_player_bottom')?.textContent).toBe('业1-1');
});

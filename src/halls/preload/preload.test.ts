// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { DUser } from '#core/user.ts';
import { loader } from '#engine/loader.ts';
import { LHttpAPI } from '#net/http/api.ts';
import '#ui/dialogs/screens.ts';
import { EHallBtnType } from '#ui/hall-table.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import './screens.ts';

/** The callbacks that ran, in order. */
async function preload(button: EHallBtnType, portrait = true): Promise<string[]> {
  const calls: string[] = [];
  uicenter.showPreLoadUI(
    button,
    () => calls.push('done'),
    () => calls.push('failed'),
    portrait,
  );
  // Once the screen has left the open list its callback has run: `done` is called before the
  // close, and `failed` follows the close without an await in between.
  await vi.waitUntil(() => uicenter.open.every(({ name }) => name !== 'preloadUI'), { interval: 1, timeout: 20_000 });
  return calls;
}

afterEach(() => {
  // The open screens and the spies are shared by the tests, so both are put back after each one.
  uicenter.removeShowUI([]);
  vi.restoreAllMocks();
});

it('uncovers the app and turns it back when the board styles do not come', async () => {
  vi.spyOn(LHttpAPI, 'reqGameBoardInof').mockResolvedValue({ ok: false, code: 0, msg: '超时', reply: undefined });
  const turns: string[] = [];
  uicenter.events.on('orientation', turns, (mode) => turns.push(mode));
  // Lies below the preload, so its close has a screen to uncover.
  uicenter.show('UINotify', UILayer.scene, { data: { content: '竖屏', waitTime: 0, isAutoHide: false } });

  expect(await preload(EHallBtnType.TEACHING, false)).toEqual(['failed']);
  expect(uicenter.getUI('UICommonWaitBox')?.data).toMatchObject({ content: '获取棋盘棋子信息错误' });
  // The styles still fail here, but this preload is a portrait one. Over both runs just one turn
  // to landscape and one back are expected.
  await preload(EHallBtnType.GO);
  expect(turns).toEqual(['horizontal', 'vertical']);
});

it('loads a hall until all of it has come, opens it meanwhile, and reads its styles every time', async () => {
  const data = { piectNum: 'style1', boardNum: 'style0' };
  const styles = vi
    .spyOn(LHttpAPI, 'reqGameBoardInof')
    .mockResolvedValue({ ok: true, data, reply: { code: 1, result: data } });
  // The first bulk load reports that something is missing, the later ones that all has come.
  const batch = vi.spyOn(loader, 'batch').mockResolvedValueOnce(false).mockResolvedValue(true);

  expect(await preload(EHallBtnType.CHESS)).toEqual(['done']);
  expect(await preload(EHallBtnType.CHESS)).toEqual(['done']);
  expect(await preload(EHallBtnType.CHESS)).toEqual(['done']);
  // The first run still opens the hall but leaves `loadedFlag` false, the second loads again and
  // sets it, and the third skips the load. That makes two loads, against three reads of the
  // styles.
  expect([batch.mock.calls.length, styles.mock.calls.length]).toEqual([2, 3]);
  expect(DUser.chessPieces).toBe('style1');
});

it('outlasts a bulk close, and turns the stage once for a landscape hall', async () => {
  const data = { piectNum: 'style1', boardNum: 'style0' };
  vi.spyOn(LHttpAPI, 'reqGameBoardInof').mockResolvedValue({ ok: true, data, reply: { code: 1, result: data } });
  vi.spyOn(loader, 'batch').mockResolvedValue(true);
  const turns: string[] = [];
  uicenter.events.on('orientation', turns, (mode) => turns.push(mode));
  // Copies the turns at the moment `done` runs. The preload closes only after that, so a turn
  // caused by its close is not in the copy.
  const turnsAtDone = await new Promise((resolve) => {
    uicenter.showPreLoadUI(EHallBtnType.TEACHING, () => resolve([...turns]), undefined, false);
    // Comes in the same turn as the opening, before the awaited styles can arrive. If it stopped
    // the preload, `done` would not run and the promise would stay open.
    uicenter.removeShowUI([]);
  });
  expect(turnsAtDone).toEqual(['horizontal']);
});

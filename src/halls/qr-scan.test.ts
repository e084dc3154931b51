// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { DNetCfg } from '#core/config/config.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { abandoned } from '#net/http/result.ts';
import { CSocket } from '#net/socket/socket.ts';
import { CGameMgr } from '#play/router.ts';
import { uicenter } from '#ui/uicenter.ts';
import { parseQrcode } from './qr-scan.ts';

/**
 * Takes the place of the configured share address, which `parseQrcode` cuts off together with
 * `friend/` to get at the player's id.
 */
const SHARE = 'https://share.example/';

afterEach(() => void vi.restoreAllMocks());

// With a `roomId` the room code is joined, without one the id from the path is watched. The last
// four texts must lead nowhere: 99 is no playable kind, for instance, and the final text lacks the
// leading `http`.
it.each([
  [`${SHARE}friend/100031.html`, ['friend 100031']],
  [`${SHARE}game/g7/2.html?roomId=123456`, ['join 123456 2']],
  [`${SHARE}game/g7/2.html`, ['watch g7 2']],
  [`${SHARE}competition/c1/3.html?from=chat`, ['watch c1 3']],
  [`${SHARE}game/g7/99.html`, []],
  [`${SHARE}game/g7.html`, []],
  [`${SHARE}news/1.html`, []],
  ['friend/100031.html', []],
])('acts on the scanned text %s', async (text, expected) => {
  const done: string[] = [];
  vi.spyOn(DNetCfg, 'share', 'get').mockReturnValue(SHARE);
  // Agrees at once, so a game link is followed without a dialog.
  vi.spyOn(uicenter, 'createSelectorBox').mockImplementation((_question, _refuse, agree) => agree?.());
  vi.spyOn(uicenter, 'preload').mockResolvedValue(true);
  vi.spyOn(CGameMgr, 'startJoin').mockImplementation(async (code, kind) => void done.push(`join ${code} ${kind}`));
  vi.spyOn(CGameMgr, 'startWatch').mockImplementation((id, kind) => void done.push(`watch ${id} ${kind}`));
  vi.spyOn(LHttpAPI, 'getPlayerInfo').mockImplementation(async (id) => {
    done.push(`friend ${id}`);
    return abandoned();
  });
  vi.spyOn(CSocket, 'send').mockImplementation((op) => {
    // The answer is queued rather than given directly, so the sender has the request id in hand
    // before the message that carries it arrives.
    queueMicrotask(() => CSocket.handlerMessage({ op, code: 1, request_id: 'request' }));
    return 'request';
  });
  parseQrcode(text);
  await vi.waitFor(() => expect(done).toEqual(expected));
});

// @vitest-environment happy-dom
import { afterEach, describe, expect, it, vi } from 'vitest';
import { GameKind } from '#protocol/kinds.ts';
import { corePorts } from '../ports.ts';
import { NativeBridge } from './channel.ts';
import { FNative } from './native.ts';
import type { NativeRuntime, ShellValue } from './runtime.ts';

/**
 * Installs a fake shell and returns the list its calls are recorded in, which goes on filling
 * after the return. Without `answer`, direct calls return undefined and callbacks stay silent.
 */
function useShell(os: string, answer?: string): ShellValue[][] {
  const calls: ShellValue[][] = [];
  const runtime: NativeRuntime = {
    os,
    deviceInfo: () => '{"guid":"g"}',
    nativeClass: () => ({
      call(...call) {
        calls.push(call);
        return answer;
      },
      callWithAnswer(done, ...call) {
        calls.push(call);
        // Compared with undefined so that an empty text still counts as an answer, which the
        // `readFile` cases rely on.
        if (answer !== undefined) done(answer);
      },
    }),
  };
  vi.stubGlobal('nativeRuntime', runtime);
  return calls;
}

const ignore = () => {};

afterEach(() => {
  // Takes the fake shell away again. The browser tests install none and count on its absence.
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

describe('direct calls', () => {
  // Each row holds a call and what Android and iOS should receive, method name first. Undefined
  // means that the platform gets no call at all.
  it.each<[call: () => void, android: ShellValue[] | undefined, ios: ShellValue[] | undefined]>([
    [() => FNative.pay(ignore, 'order', 1), ['pay', 'order', 1], ['pay:channel:', 'order', '1']],
    [
      () => FNative.shareLink('u', 't', 'd', 'QQ'),
      ['shareLink', 'u', 't', 'd', 'QQ'],
      ['shareLink:url:title:desc:', 'QQ', 'u', 't', 'd'],
    ],
    [() => FNative.openWeb('u'), ['openWeb', 'u', ' '], ['openWeb:', 'u']],
    [() => FNative.openWeb('market://a'), ['openWeb', 'market://a', ' '], ['openWeb:', 'market://a']],
    [() => FNative.saveFile('a', 'c', GameKind.chess), ['saveFile', 'a.pgn', 'c'], ['saveFile:content:', 'a.pgn', 'c']],
    [() => FNative.muteAudio(ignore, false), ['muteAudio', false], ['muteAudio:', 'NO']],
    [() => FNative.startIAP(), undefined, ['startIAP']],
    [() => FNative.exitVekuLogin(), ['vekuLoginOut'], undefined],
  ])('speak each platform’s dialect: %s', (call, android, ios) => {
    for (const [os, expected] of [
      ['android', android],
      ['ios', ios],
    ] as const) {
      // A new shell for each platform starts with an empty list, so the Android call cannot show
      // up in the iOS check.
      const calls = useShell(os);
      call();
      // Compares the whole list, so a second or stray call fails as well.
      expect(calls).toEqual(expected ? [expected] : []);
    }
  });

  it.each([
    ['{"command":"a.b.sgf","data":"x"}', '{"command":"a.b","data":"x"}'],
    ['{"command":"a.txt"}', '请上传正确的棋谱文件!'],
    ['', '请选择棋谱文件!'],
  ])('readFile takes only game records: %s', (answer, outcome) => {
    useShell('android', answer);
    // The same spy serves as toast and as `done`. One list then shows which of the two was called,
    // and that it was only one of them.
    const heard = vi.spyOn(corePorts, 'toast');
    FNative.readFile(heard);
    expect(heard.mock.calls).toEqual([[outcome]]);
  });

  it('opens only web pages in a browser, without an opener', () => {
    // Replaced so that no window opens. With no shell installed, `openWeb` takes its browser path.
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    for (const url of ['javascript:alert(1)', 'data:text/html,x', 'market://a', '', 'https://example.com/a'])
      FNative.openWeb(url);
    // Five addresses go in and one call comes out: the script, data and market addresses and the
    // empty text are all turned down.
    expect(open.mock.calls).toEqual([['https://example.com/a', '_blank', 'noopener']]);
  });
});

describe('the command channel', () => {
  it('refuses at once in a browser', () => {
    const done = vi.fn();
    new NativeBridge().CopyText({ text: 'a' }, done);
    // Checked without waiting, since the refusal is synchronous.
    expect(done).toHaveBeenCalledWith({ errorCode: -1, errorMessage: '此功能只有在移动设备上开放' });
  });

  it('encodes the data twice and keeps one pending callback per command', () => {
    // Has to come before the bridge, which reads the platform and the shell class when it is
    // constructed. No answer is given, so replies arrive only through `handleNativeCallBack`.
    const calls = useShell('ios');
    const bridge = new NativeBridge();
    const [first, second] = [vi.fn(), vi.fn()];
    bridge.sendNative('FGlocal', { a: 1 }, first);
    bridge.sendNative('FGlocal', undefined, second);
    // The first reply goes to `second`, which had replaced `first`, and uses up the entry. The
    // second reply finds no callback.
    for (const data of ['one', 'two']) bridge.handleNativeCallBack({ backCommand: 'FGlocal', errorCode: 0, data });

    // The second message has no `data` member, because its data was undefined.
    expect(calls).toEqual([
      ['JSSendToNative:', '{"command":"FGlocal","data":"{\\"a\\":1}"}'],
      ['JSSendToNative:', '{"command":"FGlocal"}'],
    ]);
    expect(first).not.toHaveBeenCalled();
    // Matches only the listed members, and the outer list still demands exactly one call.
    expect(second.mock.calls).toMatchObject([[{ errorCode: 0, data: 'one' }]]);
  });

  it('asks for a device fact once, and falls back when the answer is garbled', () => {
    // `agent` is a usable property but not JSON, so one answer covers both the kept value and the
    // fallback.
    const calls = useShell('ios', 'agent');
    const bridge = new NativeBridge();
    expect([bridge.getNativeSystemProperty('http.agent'), bridge.getNativeSystemProperty('x')]).toEqual([
      'agent',
      'agent',
    ]);
    expect(bridge.getNativeBuild().MODEL).toBe('Generic Phone');
    // Two calls for three questions: the property asked for under `x` came from the value already
    // kept.
    expect(calls).toEqual([['getNativeSystemProperty:', 'http.agent'], ['getNativeBuild']]);
  });
});

// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { CClientMonitorMgr } from './monitor.ts';

it('reports an error once however often the splash has run, and without secrets', () => {
  const beacon = vi.spyOn(navigator, 'sendBeacon').mockReturnValue(true);
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // The second call stands for a splash that runs again. Were the hooks set twice, one
  // `console.error` would send two reports.
  CClientMonitorMgr.init();
  CClientMonitorMgr.init();

  console.log('opened ?account=court&password=secret-9');
  console.error('refused token=secret-9');
  const reports = beacon.mock.calls.map(([, body]) => String(body));
  // The logged line sends nothing by itself. It travels in the trail of the error's report, which
  // is why `account=court` is looked for there.
  expect(reports).toHaveLength(1);
  expect(reports[0]).toContain('account=court');
  expect(reports[0]).not.toContain('secret-9');
});

/*
 * Catches uncaught errors, unhandled rejections and `console.error` calls, and passes them to a
 * `MonitorClient` under the name of the current screen. The splash calls `init`, which sets the
 * hooks. ports.ts connects the rest: each screen shown goes to `setPage`, and the session code
 * reaches `setUserConfig` through `netPorts`.
 */
import { Build, DEnv, DVersion, IS_LOCAL_BUILD } from '#core/config/build.ts';
import { native } from '#core/native/native.ts';
import { DUser } from '#core/user.ts';
import { isRecord } from '#core/util/objects.ts';
import { uicenter } from '#ui/uicenter.ts';
import { MonitorClient } from './client.ts';

const ENVIRONMENTS = {
  [Build.LOCAL]: 'local',
  [Build.DEBUG]: 'gray',
  [Build.DEBUGTEST]: 'pre',
  [Build.RELEASE]: 'prod',
  [Build.UNKNOW]: '',
};

function pageName(screen: string | undefined): string {
  // `HallScene` becomes `app_HallScene`; without a screen the name is `app_未知ui`.
  return `app_${screen || '未知ui'}`;
}

function stackOf(value: unknown): string | undefined {
  return isRecord(value) && typeof value.stack === 'string' ? value.stack : undefined;
}

/** Front-end monitoring. Until `init` everything here does nothing. */
export class C_ClientMonitorMgr {
  private client: MonitorClient | undefined;

  init(): void {
    // The hooks are set once for the page's life. A second round would wrap `console.error` around
    // itself and report each error twice.
    if (!this.client) {
      this.client = new MonitorClient({
        pid: import.meta.env.VITE_MONITOR_PROJECT || 'pinglanweb@000000000000000',
        appType: 'web',
        endpoint: IS_LOCAL_BUILD ? '/local/monitor' : import.meta.env.VITE_MONITOR_URL,
      });
      this.client.follow();
      this.registerWindowError();
      this.client.setConfig({ tag: native.getNativePlatform() });
    }
    this.setPage('AppInit');
  }

  setUserConfig(): void {
    this.client?.setConfig({
      uid: DUser.playerId,
      // A function, so each report carries the nickname of that moment, while `uid` is fixed at
      // this call.
      username: () => DUser.nickName,
      release: DVersion.app_version_name,
      environment: ENVIRONMENTS[DEnv.build],
    });
    this.client?.reportBehavior();
  }

  setPage(name: string): void {
    this.client?.setPage(pageName(name));
  }

  private registerWindowError(): void {
    window.addEventListener('error', ({ error, message }) => {
      // Some error events carry no Error object, for instance when something else was thrown; then
      // the message has to do.
      this.report(error instanceof Error ? error : new Error(message));
    });
    window.addEventListener('unhandledrejection', ({ reason }) => {
      const stack = stackOf(reason);
      // A rejection without both a stack and a message is left out. The stack travels as the new
      // error's message.
      if (stack && reason.message) this.report(new Error(stack));
    });
    // Kept before the replacement, which would otherwise call itself without end.
    const writeError = console.error;
    console.error = (...values: unknown[]) => {
      // Expects a label first and the error second: the stack of the second value is reported if
      // it has one, otherwise the first value as text.
      this.report(new Error(stackOf(values[1]) ?? String(values[0])));
      writeError.apply(console, values);
    };
  }

  private report(error: Error): void {
    this.client?.error(error, pageName(uicenter.curUIName));
  }
}

export const CClientMonitorMgr = new C_ClientMonitorMgr();

import { redactText } from '#core/log/redact.ts';

const TRAIL_LENGTH = 50;
const LINE_LENGTH = 300;
/** An error in a frame loop must not flood the service. */
const MAX_ERRORS = 100;

export interface MonitorSettings {
  pid: string;
  appType: 'web';
  endpoint: string;
}

export interface MonitorConfig {
  page?: string;
  tag?: string;
  uid?: string | number;
  username?: () => string;
  release?: string;
  environment?: string;
}

interface Step {
  at: number;
  kind: 'page' | 'tap' | 'console';
  text: string;
}

/** Sends errors to the monitoring service, each with the trail of what happened before it. */
export class MonitorClient {
  private config: MonitorConfig = {};
  private trail: Step[] = [];
  private errors = 0;
  private readonly traceId = Math.random().toString(16).slice(2);

  constructor(private readonly settings: MonitorSettings) {}

  /** Starts the behaviour trail: taps by control name, and console lines. */
  follow(): void {
    document.addEventListener(
      'click',
      ({ target }) => {
        const name = target instanceof Element && target.closest('[data-name]')?.getAttribute('data-name');
        if (name) this.note('tap', name);
      },
      true,
    );
    for (const level of ['log', 'warn'] as const) {
      const write = console[level];
      console[level] = (...values: unknown[]) => {
        this.note('console', values.filter((value) => typeof value === 'string').join(' '));
        write.apply(console, values);
      };
    }
  }

  setConfig(config: MonitorConfig): void {
    this.config = { ...this.config, ...config };
  }

  setPage(page: string): void {
    this.setConfig({ page });
    this.note('page', page);
  }

  error(error: Error, filename: string): void {
    if (++this.errors > MAX_ERRORS) return;
    this.send('error', { message: redactText(error.message), stack: redactText(error.stack ?? ''), filename });
  }

  reportBehavior(): void {
    this.send('behavior');
  }

  private note(kind: Step['kind'], text: string): void {
    const step = { at: Date.now(), kind, text: redactText(text).slice(0, LINE_LENGTH) };
    this.trail = [...this.trail.slice(1 - TRAIL_LENGTH), step];
  }

  /** The page's address is never sent: the kiosk's holds a password. */
  private send(type: 'error' | 'behavior', details?: object): void {
    const { endpoint, ...project } = this.settings;
    const { traceId, trail, config } = this;
    const report = { type, ...project, ...config, username: config.username?.(), traceId, trail, ...details };
    if (endpoint) navigator.sendBeacon(endpoint, JSON.stringify(report));
    this.trail = [];
  }
}

import type { Page } from '@playwright/test';

/** What fails a journey by itself. */
export class Problems {
  private seen: string[] = [];
  private readonly allowed: RegExp[] = [];

  watch(page: Page): void {
    // Unhandled rejections arrive here too.
    page.on('pageerror', (error) => this.seen.push(`Uncaught: ${error.stack ?? error.message}`));
    page.on('response', (response) => {
      if (response.status() >= 400) this.seen.push(`Status ${response.status()}: ${response.url()}`);
    });
    page.on('requestfailed', (request) => {
      // The app answers for its own failed calls, and a reload aborts whatever is under way.
      const reason = request.failure()?.errorText;
      if (request.resourceType() === 'fetch' || reason === 'net::ERR_ABORTED') return;
      this.seen.push(`Failed to load (${reason}): ${request.url()}`);
    });
  }

  allow(pattern: RegExp): void {
    this.allowed.push(pattern);
  }

  /** Hands the matching problems so far to a journey that judges them itself. */
  take(pattern: RegExp): string[] {
    const taken = this.seen.filter((problem) => pattern.test(problem));
    this.seen = this.seen.filter((problem) => !pattern.test(problem));
    return taken;
  }

  unexpected(serverFaults: readonly string[]): string[] {
    return [...this.seen, ...serverFaults].filter((problem) => !this.allowed.some((pattern) => pattern.test(problem)));
  }
}

/*
 * Keeps log lines in device storage as numbered entries beside a count, and measures time between
 * two calls through a stored start mark. Lines are redacted before they are stored, and the count
 * alone decides which of them are read or cleared. Marks lie under keys of their own, so clearing
 * the lines leaves them.
 */
import { storage } from '#engine/storage.ts';
import { Logger } from './log.ts';
import { redactText } from './redact.ts';

// The two prefixes differ in case on devices in use.
const COUNT_KEY = 'FLog_idx';
const lineKey = (index: number) => `Flog_${index}`;
const markKey = (label: string) => `benchmark${label}`;

/**
 * A missing, unreadable or negative count reads as 0.
 */
function storedCount(): number {
  return Math.max(0, Number.parseInt(storage.getItem(COUNT_KEY) ?? '', 10) || 0);
}

/**
 * With 5 lines stored and `first` 3 this gives `Flog_3` and `Flog_4`.
 */
function lineKeysFrom(first: number): string[] {
  return Array.from({ length: storedCount() - first }, (_, offset) => lineKey(first + offset));
}

/** Log lines and timing marks that outlive the run. */
export const FLog = {
  record(line: string): void {
    const count = storedCount();
    // The line goes in before the count: if this write throws, the count does not cover an entry
    // that was never stored.
    storage.setItem(lineKey(count), redactText(line));
    storage.setItem(COUNT_KEY, String(count + 1));
  },

  clearRecord(): void {
    // The keys are all worked out before the first removal, because they depend on the count that
    // is removed last.
    for (const key of [...lineKeysFrom(0), COUNT_KEY]) storage.removeItem(key);
  },

  getAllLog(): string[] {
    return FLog.getLastLog(-1);
  },

  /** A negative count gives all. */
  getLastLog(count: number): string[] {
    const first = count < 0 ? 0 : Math.max(0, storedCount() - count);
    // Entries that are missing or empty are left out, so fewer lines than asked may come back.
    return lineKeysFrom(first).flatMap((key) => storage.getItem(key) || []);
  },

  time(label: string): void {
    storage.setItem(markKey(label), String(Date.now()));
    Logger.debug('FLog', `Benchmark: ${label} start running`);
  },

  timeEnd(label: string, note = '', remove = true): void {
    const start = storage.getItem(markKey(label));
    if (!start) {
      Logger.debug('FLog', `Benchmark:  can't find start time label ${label}`);
      return;
    }
    Logger.debug('FLog', `Benchmark: ${label}${note && `->${note}`} running time: ${Date.now() - Number(start)}ms`);
    // With `remove` false the mark stays, and a later call measures from the same start.
    if (remove) storage.removeItem(markKey(label));
  },
};

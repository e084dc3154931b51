/*
 * Writes log lines to the console under the name of whoever sends them. A static call works out
 * the owner's name, fetches the one logger kept under it and passes the message on. Both static
 * and instance calls end in the same private write, which drops lines below the threshold. The
 * threshold is read at each write, so a change to `config` also reaches loggers that already
 * exist.
 */
import { redact, redactText } from './redact.ts';

export enum LogLevel {
  DEFAULT = 0,
  DEBUG = 1,
  INFO = 2,
  WARN = 3,
  ERR = 4,
  /**
   * Ranks above ERR, so these lines still pass when the threshold is ERR.
   */
  LOG = 5,
}

/** `logLevel` is the lowest level that is written. */
export const config = { logLevel: LogLevel.DEFAULT };

/** Whoever writes the line: an object, or a module's name. */
export type LogOwner = object | string | null | undefined;

/**
 * A class passed as owner gives its own name, an instance without a usable `name` gives its
 * class's, and a missing owner gives the empty name.
 */
function nameOf(owner: LogOwner): string {
  if (!owner) return '';
  if (typeof owner === 'string') return owner;
  return 'name' in owner && typeof owner.name === 'string' && owner.name ? owner.name : owner.constructor.name;
}

/** The console log. Every line is redacted here, so callers may pass requests and replies as they are. */
export class Logger {
  private static readonly loggerMap = new Map<string, Logger>();

  private constructor(readonly name: string) {}

  static get(owner?: LogOwner): Logger {
    const name = nameOf(owner);
    const logger = Logger.loggerMap.get(name) ?? new Logger(name);
    Logger.loggerMap.set(name, logger);
    return logger;
  }

  static debug(owner: LogOwner, message: string, ...values: unknown[]): void {
    Logger.get(owner).debug(message, values);
  }

  static info(owner: LogOwner, message: string, ...values: unknown[]): void {
    Logger.get(owner).info(message, values);
  }

  static warn(owner: LogOwner, message: string, ...values: unknown[]): void {
    Logger.get(owner).warn(message, values);
  }

  static error(owner: LogOwner, message: string, ...values: unknown[]): void {
    Logger.get(owner).err(message, values);
  }

  debug(message: string, ...data: unknown[]): void {
    this.write(LogLevel.DEBUG, message, data);
  }

  info(message: string, ...data: unknown[]): void {
    this.write(LogLevel.INFO, message, data);
  }

  warn(message: string, ...data: unknown[]): void {
    this.write(LogLevel.WARN, message, data);
  }

  err(message: string, ...data: unknown[]): void {
    this.write(LogLevel.ERR, message, data);
  }

  log(message: string, ...data: unknown[]): void {
    this.write(LogLevel.LOG, message, data);
  }

  /**
   * Local time, padded to a fixed width: 9:05:03 and 7 ms gives `[09:05:03:007]`.
   */
  getDateString(): string {
    const now = new Date();
    const clockTime = [now.getHours(), now.getMinutes(), now.getSeconds()].map((part) => String(part).padStart(2, '0'));
    return `[${clockTime.join(':')}:${String(now.getMilliseconds()).padStart(3, '0')}]`;
  }

  private write(level: LogLevel, message: string, data: unknown[]): void {
    // Checked first, so a dropped line costs no redaction or JSON.
    if (level < config.logLevel) return;
    const head = `${this.getDateString()}(${this.name})[${LogLevel[level]}]`;
    console.log(`${head} ${redactText(message)}, data -> ${JSON.stringify(redact(data))}`);
  }
}

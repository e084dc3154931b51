import { getCopyArrayDeep, isDataKey } from '../util/objects.ts';

/**
 * The base of records built from server objects.
 *
 * A field declared without a value keeps what the constructor copied, but a default is set after the constructor and
 * overwrites it. So a kind with defaults is built with `Kind.from(json)`, which lays the server's values over them.
 */
export class FJSon {
  constructor(json?: object | null) {
    this.fill(json);
  }

  static from<Kind extends FJSon>(this: new () => Kind, json?: object | null): Kind {
    return new this().fill(json);
  }

  /** Copies the object, then maps the aliases and finishes the derived fields. */
  fill(json?: object | null): this {
    this.deepClone(json);
    this.init();
    this.finishInit();
    return this;
  }

  /** Copies every key, through the record's own setter where it has one. Objects inside lists are shared. */
  deepClone(json?: object | null): this {
    for (const [key, value] of Object.entries(json ?? {})) {
      if (!isDataKey(this, key)) continue;
      Reflect.set(this, key, this.isClass(value) === 'Object' ? JSON.parse(JSON.stringify(value)) : copyList(value));
    }
    return this;
  }

  isClass(value: unknown): string {
    return Object.prototype.toString.call(value).slice('[object '.length, -1);
  }

  isExist(value: unknown): boolean {
    return value !== null && value !== undefined && !Number.isNaN(value);
  }

  /** Where a kind maps its aliases. */
  protected init(): void {}

  /** Where a kind computes fields from others. */
  protected finishInit(): void {}

  /** Gives `target` the value of the last source that exists. */
  protected map(target: string, sources: readonly string[]): void {
    for (const source of sources) {
      const value: unknown = Reflect.get(this, source);
      if (source !== target && this.isExist(value)) Reflect.set(this, target, copyList(value));
    }
  }
}

function copyList(value: unknown): unknown {
  return Array.isArray(value) ? getCopyArrayDeep(value) : value;
}

import { isPlayableKind, type PlayableKind } from '#protocol/kinds.ts';
import { parseInput } from './json.ts';
import { refuse } from './reply.ts';

export interface Range {
  min?: number;
  max?: number;
}

/** Checked readers over outside input: a query, a form, a JSON body or a socket body. A bad value is refused. */
export class Params {
  private readonly values: ReadonlyMap<string, unknown>;

  constructor(
    values: unknown,
    private readonly bodyList?: readonly unknown[],
  ) {
    const hasFields = typeof values === 'object' && values !== null && !Array.isArray(values);
    this.values = new Map(hasFields ? Object.entries(values) : []);
  }

  /** Clients write a missing value as nothing, as the empty text, or as the words for nothing. */
  has(name: string): boolean {
    const value = this.raw(name) ?? '';
    return value !== '' && value !== 'null' && value !== 'undefined';
  }

  names(): string[] {
    return [...this.values.keys()];
  }

  raw(name: string): unknown {
    return this.values.get(name);
  }

  text(name: string, maxLength = 2000): string {
    const value = this.raw(name) ?? '';
    if (value === '') refuse(`缺少参数：${name}`);
    if (typeof value === 'object') invalid(name);
    return String(value).length <= maxLength ? String(value) : refuse(`内容过长：${name}`);
  }

  optionalText(name: string, maxLength?: number): string | undefined {
    return this.has(name) ? this.text(name, maxLength) : undefined;
  }

  number(name: string, { min = -Number.MAX_SAFE_INTEGER, max = Number.MAX_SAFE_INTEGER }: Range = {}): number {
    const value = Number(this.text(name).trim() || Number.NaN);
    return value >= min && value <= max ? value : invalid(name);
  }

  int(name: string, range?: Range): number {
    const value = this.number(name, range);
    return Number.isInteger(value) ? value : invalid(name);
  }

  optionalInt(name: string, range?: Range): number | undefined {
    return this.has(name) ? this.int(name, range) : undefined;
  }

  /** True for `true` and 1; false for anything else, also when absent. */
  flag(name: string): boolean {
    return ['true', '1'].includes(String(this.raw(name)));
  }

  oneOf<const T extends string | number>(name: string, choices: readonly T[]): T {
    const value = this.text(name);
    return choices.find((choice) => String(choice) === value) ?? invalid(name);
  }

  kind(name: string): PlayableKind {
    const kind = this.int(name);
    return isPlayableKind(kind) ? kind : invalid(name);
  }

  /** A JSON list, or a text of items joined by commas. Empty when absent. */
  list(name: string): string[] {
    const value = this.raw(name);
    if (Array.isArray(value)) return value.map(String);
    return this.optionalText(name, 100_000)?.split(',').filter(Boolean) ?? [];
  }

  /** A field that holds JSON, as a value or as a text. */
  json(name: string): unknown {
    const value = this.raw(name);
    return typeof value === 'string' ? parseInput(value) : value;
  }

  /** The objects of the JSON list in a field, or, without a name, of the list that is the whole body. */
  items(name?: string): Params[] {
    const list = name === undefined ? this.bodyList : this.json(name);
    return Array.isArray(list) ? list.map((item) => new Params(item)) : invalid(name ?? 'body');
  }

  /** The rows of the page that the request asks for. Pages count from `first`. */
  page<T>(rows: readonly T[], { page = 'page', size = 'size', first = 1, defaultSize = 20 } = {}): T[] {
    const length = this.optionalInt(size, { min: 1, max: 10_000 }) ?? defaultSize;
    const start = Math.max(0, (this.optionalInt(page, { min: 0 }) ?? first) - first) * length;
    return rows.slice(start, start + length);
  }
}

function invalid(name: string): never {
  return refuse(`参数错误：${name}`);
}

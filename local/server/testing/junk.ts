import fc from 'fast-check';
import { vi } from 'vitest';
import { Params } from '../params.ts';
import type { Currency, Player } from '../players/player.ts';
import { Players } from '../players/players.ts';
import type { Harness } from './harness.ts';

export type JunkFields = Record<string, unknown>;

const CURRENCIES: Currency[] = ['goldCoin', 'goldIngot', 'diamond', 'feather'];

/** Values that no honest request holds. */
const HOSTILE: unknown[] = [
  ...[-1, -1e9, 0.5, 2 ** 31, 2 ** 53, 1e308, '-5', '1e999', 'NaN'],
  ...[{}, [], [null], [[]], { length: 1e9 }, [{ id: -1 }], { valueOf: 1 }, { toString: 1 }],
];
/** Texts that a careless look-up, query or parser trips over, though a player may well type them. */
const ODD_TEXTS = [
  ...['', ' ', 'x', '棋'.repeat(300), '\u0000', '%', '\'"\\', '(', '../..', '1,,x', '2026-13-45'],
  ...['__proto__', 'constructor', 'null', '{', '{}', '[]', '[null]', '{"toString":1}'],
];
const PLAIN = [0, 1, 1, 1, 2, 2, 3, 5, 8, 10, 100, true, null];

/**
 * Tries one handler with junk. It learns the names of the parameters by watching which the handler reads, and goes on
 * from the request that got furthest, so junk reaches what lies behind the first checks too. Into that request it
 * then puts every bad value, under each name in turn.
 */
export class JunkSender {
  /** Requests that caused a fault or a wrong balance. */
  readonly findings: string[] = [];
  /** The names read during the latest request, each with the choices that the handler has for it. */
  private read = new Map<string, readonly unknown[]>();
  /** The players changed since the last judgement, as they were before. */
  private readonly changed = new Map<string, Player>();

  constructor(private readonly server: Harness) {
    const { raw, oneOf } = Params.prototype;
    const note = (name: string, choices = this.read.get(name) ?? []) => this.read.set(name, choices);
    vi.spyOn(Params.prototype, 'raw').mockImplementation(function (this: Params, name) {
      note(name);
      return raw.call(this, name);
    });
    vi.spyOn(Params.prototype, 'oneOf').mockImplementation(function (this: Params, name, choices) {
      note(name, choices);
      return oneOf.call(this, name, choices);
    });
    const { update } = Players.prototype;
    const { changed } = this;
    vi.spyOn(Players.prototype, 'update').mockImplementation(function (this: Players, playerId, fields) {
      if (!changed.has(playerId)) changed.set(playerId, this.get(playerId));
      return update.call(this, playerId, fields);
    });
  }

  /** `send` says whether the request was accepted; `known` are real ids to mix in. The same junk is sent at every run. */
  async sweep(label: string, known: unknown[], runs: number, send: (fields: JunkFields) => Promise<boolean>) {
    const value = fc.oneof(
      { weight: 4, arbitrary: fc.constantFrom(...PLAIN, ...known) },
      { weight: 2, arbitrary: fc.constantFrom(...HOSTILE) },
      { weight: 2, arbitrary: fc.constantFrom(...ODD_TEXTS) },
      { weight: 1, arbitrary: fc.oneof(fc.string({ unit: 'binary' }), fc.jsonValue({ maxDepth: 2 })) },
    );
    const steps = fc.sample(fc.record({ value, pick: fc.nat(), plain: fc.boolean() }), { numRuns: runs, seed: 1 });
    const attempt = async (fields: JunkFields) => {
      const read = new Map<string, readonly unknown[]>();
      this.read = read;
      const accepted = await send(fields);
      const hostile = [...read.keys()].some((name) => HOSTILE.includes(fields[name]));
      this.judge(`${label} ${JSON.stringify(fields).slice(0, 400)}`, hostile);
      return { fields, read, accepted, hostile };
    };

    let best = await attempt({});
    for (const { value, pick, plain } of steps) {
      const read = [...best.read];
      // A refusal is mostly about the name that was read last.
      const [name, choices = []] = (plain && !best.accepted ? read.at(-1) : read[pick % read.length]) ?? [];
      if (name === undefined) return;
      const next = await attempt({
        ...best.fields,
        [name]: plain && choices.length ? choices[pick % choices.length] : value,
      });
      const isFurther = next.accepted === best.accepted ? next.read.size >= best.read.size : next.accepted;
      if (isFurther && !next.hostile) best = next;
    }
    for (const name of [...best.read.keys()]) {
      for (const value of [...HOSTILE, ...ODD_TEXTS]) await attempt({ ...best.fields, [name]: value });
    }
  }

  /** Blames `request` for whatever has gone wrong since the last one. */
  judge(request: string, hostile = false): void {
    const problems = this.server.ctx.faults.splice(0);
    for (const [playerId, before] of this.changed) {
      const after = this.server.service(Players).find(playerId) ?? before;
      for (const currency of CURRENCIES) {
        const balance = after[currency];
        const isWrong = !Number.isSafeInteger(balance) || balance < 0 || (hostile && balance > before[currency]);
        if (isWrong) problems.push(`${currency} went from ${before[currency]} to ${balance}`);
      }
    }
    this.changed.clear();
    this.findings.push(...problems.map((problem) => `${request}: ${problem}`));
  }
}

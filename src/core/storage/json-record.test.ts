/*
 * Pins how a record takes over a server object, using a small kind that has a plain field, a
 * default, a setter, a getter and an alias. Building with `from` is compared with plain `new`, and
 * a second case feeds in keys that name the prototype or a method.
 */
import { expect, it } from 'vitest';
import { observable } from '#engine/observable.ts';
import { FUtils } from '../util/utils.ts';
import { FJSon } from './json-record.ts';

class Seat extends FJSon {
  nn?: string;
  @observable place = 0;
  seconds?: number;
  extra?: { level: number };

  /**
   * No field is called `time`; the copy reaches this setter, so 9.7 ends up as 9 in `seconds`.
   */
  set time(value: number) {
    this.seconds = Math.floor(value);
  }

  get label(): string {
    return `${this.nn}#${this.place}`;
  }

  protected override init(): void {
    this.map('nn', ['name', 'nickName']);
  }
}

it('lays the server values over the defaults, through setters and aliases', () => {
  const json = { name: '甲', nickName: '乙', place: 3, time: 9.7, extra: { level: 1 } };
  const seat = Seat.from(json);
  expect([seat.label, seat.seconds]).toEqual(['乙#3', 9]);
  expect(seat.extra).toEqual(json.extra);
  expect(seat.extra).not.toBe(json.extra);
  // The constructor copies 3, then the field's own default puts 0 back.
  expect(new Seat(json).place).toBe(0);
  expect(Seat.from({ name: '', nickName: null }).nn).toBe('');
});

it('lets no key from outside change behaviour', () => {
  // `JSON.parse` makes `__proto__` an ordinary own key; an object literal would set the prototype
  // instead.
  const hostile = JSON.parse(
    '{"__proto__":{"bad":1},"constructor":{"prototype":{"bad":1}},"deepClone":1,"label":"x","a":{"__proto__":{"bad":1},"b":2}}',
  );
  const seat = Seat.from(hostile);
  expect(seat).toBeInstanceOf(Seat);
  expect(seat.deepClone({ nn: '丙' }).label).toBe('丙#0');
  expect(FUtils.cloneAFromB({ a: { kept: 1 } }, hostile).a).toEqual({ kept: 1, b: 2 });
  expect({}).not.toHaveProperty('bad');
});

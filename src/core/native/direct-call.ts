import { type Answer, currentPlatform, nativeClass, type ShellValue } from './runtime.ts';

type Argument = ShellValue | Answer | undefined;

/** In a row of the call table: the platform has no such call. */
export const NONE = null;

type Method = string | typeof NONE;

/** A call without an answer. `ios` is the selector; without one both platforms use the same name. */
export function plain<Args extends ShellValue[] = []>(android: Method, ios: Method = android) {
  return (...args: Args): void => {
    const method = methodOf(android, ios);
    if (method) nativeClass()?.call(method, ...valuesOf(args));
  };
}

/** A call with an answer. The callback may stand anywhere among the arguments; off the phone it is never called. */
export function answered<Args extends Argument[] = [done?: Answer]>(android: Method, ios: Method = android) {
  return (...args: Args): void => {
    const method = methodOf(android, ios);
    const answer = args.find((arg) => typeof arg === 'function') ?? (() => {});
    if (method) nativeClass()?.callWithAnswer(answer, method, ...valuesOf(args));
  };
}

function methodOf(android: Method, ios: Method): Method {
  return { android, ios, pc: NONE }[currentPlatform()];
}

/** The iOS shell takes numbers as their decimal text. */
function valuesOf(args: readonly Argument[]): ShellValue[] {
  const values = args.filter((arg) => arg !== undefined && typeof arg !== 'function');
  return currentPlatform() === 'ios' ? values.map(String) : values;
}

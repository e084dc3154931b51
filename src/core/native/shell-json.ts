import { getJson, isRecord } from '../util/objects.ts';

/** The shell's texts are outside input: anything but a JSON object reads as absent. */
export function parseShellRecord(text: string | undefined): Record<string, unknown> | undefined {
  return asRecord(getJson(text));
}

export function asRecord(value: unknown): Record<string, unknown> | undefined {
  return isRecord(value) ? value : undefined;
}

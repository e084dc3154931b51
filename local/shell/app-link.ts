/*
 * Passes text to the entry points of the app's native module, with commands wrapped as JSON.
 */
import type { EntryPoints } from '#core/native/runtime.ts';

/** The shell's calls into the app. */
export function callApp(entry: keyof EntryPoints, text: string): void {
  // Without a NativeModule the call is dropped silently.
  globalThis.NativeModule?.[entry](text);
}

export function sendToApp(command: string, data?: unknown): void {
  callApp('sendToJS', JSON.stringify({ command, data }));
}

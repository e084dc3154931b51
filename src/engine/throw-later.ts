/** Leaves an error uncaught, for monitoring and tests to see, without stopping the code that met it. */
export function throwLater(error: unknown): void {
  queueMicrotask(() => {
    throw error;
  });
}

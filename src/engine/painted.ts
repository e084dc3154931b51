/**
 * Resolves once the frame that answers the present tap has been painted, and `more` ms later. What nobody waits for is
 * sent after it: on a modest phone each request costs some 10 ms. A page that is hidden or closing waits for no frame.
 */
export function painted(more = 0): Promise<void> {
  return new Promise((resolve) => {
    const done = () => {
      document.removeEventListener('visibilitychange', done);
      resolve();
    };
    if (typeof document === 'undefined' || document.hidden) return resolve();
    document.addEventListener('visibilitychange', done);
    requestAnimationFrame(() => setTimeout(done, more));
  });
}

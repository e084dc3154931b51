/** By a name of one's own: the elements whose coming, going or change of place or text answers a touch. */
export type Answers = Record<string, string>;

export interface Lap {
  answer: string;
  ms: number;
}

declare global {
  var lap: Promise<Lap>;
}

/**
 * Runs in the page. A lap lasts from the finger's last act before the answer (landing, moving or lifting) until the
 * frame that shows the answer has been painted. The time spent here on looking for the answer is taken off.
 */
export function startLap(answers: Answers): void {
  const ACTS = ['pointerdown', 'pointermove', 'pointerup'];
  const mark = (element: Element) =>
    element.getAttribute('data-at') ??
    element.getAttribute('data-screen') ??
    element.getAttribute('data-pending') ??
    element.getAttribute('data-cursor') ??
    `${element.getAttribute('data-name')}${element.textContent}`;
  const look = (selector: string) => [...document.querySelectorAll(selector)].map(mark).sort().join();
  // A journey moves `performance.now`; the stamps of events stay real.
  const now = () => new Event('now').timeStamp;
  const before = Object.entries(answers).map(([name, selector]) => ({ name, selector, was: look(selector) }));
  const { port1, port2 } = new MessageChannel();
  let start = 0;
  let looking = 0;
  let frame = 0;

  const findAnswer = () => {
    const from = now();
    const found = before.find(({ selector, was }) => ![was, ''].includes(look(selector)));
    looking += now() - from;
    return found?.name;
  };

  globalThis.lap = new Promise((resolve) => {
    let stopped = false;
    const stop = (answer: string) => {
      if (stopped) return;
      stopped = true;
      resolve({ answer, ms: now() - start - looking });
      console.timeStamp('answered');
    };
    const check = () => {
      const answer = findAnswer();
      if (answer === undefined) {
        frame = requestAnimationFrame(check);
        return;
      }
      for (const act of ACTS) removeEventListener(act, onAct, true);
      // Each comes after this frame's layout and paint. The browser may hold any of them back, so the first counts.
      void scheduler.postTask(() => stop(answer), { priority: 'user-blocking' });
      requestAnimationFrame(() => stop(answer));
      port1.onmessage = () => stop(answer);
      port2.postMessage(null);
    };
    const onAct = ({ timeStamp }: Event) => {
      // An answer to the landing that is still to be painted when the finger lifts is timed from the landing.
      const lookedBefore = looking;
      if (start > 0 && findAnswer()) return;
      start = timeStamp;
      looking -= lookedBefore;
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(check);
    };
    for (const act of ACTS) addEventListener(act, onAct, true);
  });
}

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
  const FRAME_MS = 17;
  const REPORT_MS = 200;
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
  let foundAt = 0;
  // The browser reports a frame of over 50 ms, from its first task to its paint, a little later.
  const longFrames: PerformanceEntry[] = [];
  const reports = new PerformanceObserver((list) => longFrames.push(...list.getEntries()));
  reports.observe({ type: 'long-animation-frame' });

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
      const end = now();
      console.timeStamp('answered');
      // Pictures that arrive with the frame may be read in before any of the three below runs: no part of the answer.
      setTimeout(() => {
        reports.disconnect();
        const paints = longFrames.map(({ startTime, duration }) => startTime + duration);
        const painted = paints.find((time) => time >= foundAt) ?? end;
        resolve({ answer, ms: Math.min(end, painted + FRAME_MS) - start - looking });
      }, REPORT_MS);
    };
    const check = () => {
      const answer = findAnswer();
      if (answer === undefined) {
        frame = requestAnimationFrame(check);
        return;
      }
      foundAt = now();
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

declare global {
  /** Moves the page's time until it is this far ahead of the real time. */
  var advancePageTo: ((lead: number) => Promise<void>) | undefined;
  /** Waits for the answers to the page's requests, and to those that they lead to. */
  var settlePage: () => Promise<void>;
}

interface MovableTime {
  /** How far the journey's calendar was from the real one when it began. */
  skew: number;
  initialLead: number;
  still: boolean;
}

/** Runs in the page before its own scripts, so it can use nothing from outside itself. */
export function installMovableTime({ skew, initialLead, still }: MovableTime): void {
  // A blank page and the shell's sandboxed web view have no origin, and so no storage.
  if (!origin.startsWith('http')) return;
  const SUB_STEP = 50;
  const RealDate = Date;
  const realNow = performance.now.bind(performance);
  // A reload must not turn the time back.
  let lead = Math.max(initialLead, Number(sessionStorage.getItem('timeLead')));

  const now = () => RealDate.now() + skew + lead;
  performance.now = () => (still ? 0 : realNow()) + lead;
  globalThis.Date = new Proxy(RealDate, {
    construct: (target, args) => Reflect.construct(target, args.length > 0 ? args : [now()]),
    get: (target, key) => (key === 'now' ? now : Reflect.get(target, key)),
  });

  // Time waits for answers, or every request would time out and every heartbeat be missed. One that a journey holds
  // back, or that has no answer, is waited for only so long.
  const awaited = new Set<Promise<unknown>>();
  const waitFor = (answer: Promise<unknown>, patience: number) => {
    const wait = Promise.race([answer.catch(() => {}), new Promise((resolve) => setTimeout(resolve, patience))]);
    awaited.add(wait);
    void wait.then(() => awaited.delete(wait));
  };
  const nextEvent = (socket: WebSocket, name: string) =>
    new Promise((resolve) => {
      for (const type of [name, 'close']) socket.addEventListener(type, resolve, { once: true });
    });

  const realFetch = fetch.bind(window);
  window.fetch = (...args) => {
    const response = realFetch(...args);
    waitFor(
      response.then((answer) => answer.clone().arrayBuffer()),
      3000,
    );
    return response;
  };
  globalThis.WebSocket = class extends WebSocket {
    constructor(url: string | URL, protocols?: string | string[]) {
      super(url, protocols);
      waitFor(nextEvent(this, 'open'), 3000);
    }

    override send(data: Parameters<WebSocket['send']>[0]): void {
      waitFor(nextEvent(this, 'message'), 1000);
      super.send(data);
    }
  };

  const nextTask = () =>
    new Promise((resolve) => {
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = resolve;
      port2.postMessage(null);
    });
  globalThis.settlePage = async () => {
    do {
      await Promise.all(awaited);
      await nextTask();
    } while (awaited.size > 0);
  };

  globalThis.advancePageTo = async (target) => {
    sessionStorage.setItem('timeLead', String(target));
    await settlePage();
    while (lead < target) {
      lead = Math.min(target, lead + SUB_STEP);
      globalThis.PINGLAN_TICK?.();
      await settlePage();
    }
  };
}

import { type Remote, wrap } from 'comlink';

/** What every worker entry exposes. */
export interface OpponentService {
  think(question: unknown): unknown;
}

interface Running {
  readonly worker: Worker;
  readonly service: Remote<OpponentService>;
}

/** The page's side of a computer opponent: one question at a time, answered in a worker. */
export class RemoteOpponent<Question, Answer> {
  private running: Running | undefined;
  private pending: { readonly fail: (error: unknown) => void } | undefined;

  constructor(private readonly spawn: () => Worker) {}

  get thinking(): boolean {
    return this.pending !== undefined;
  }

  /** Cancels any earlier question. A cancelled question never settles; a broken worker rejects. */
  ask(question: Question): Promise<Answer> {
    this.cancel();
    return new Promise((resolve, reject) => {
      const { service } = this.running ?? this.start();
      const pending = {
        fail: (error: unknown) => {
          if (this.pending !== pending) return;
          this.dispose();
          reject(error);
        },
      };
      this.pending = pending;
      service.think(question).then((answer) => {
        if (this.pending !== pending) return;
        this.pending = undefined;
        // Types do not cross the worker boundary; each factory pairs an entry with its opponent's types.
        resolve(answer as Answer);
      }, pending.fail);
    });
  }

  /** A search never yields, so the only way to stop one is to end its worker. An idle worker is kept. */
  cancel(): void {
    if (this.pending) this.dispose();
  }

  /** Ends the worker. A later question starts a new one. */
  dispose(): void {
    this.running?.worker.terminate();
    this.running = undefined;
    this.pending = undefined;
  }

  private start(): Running {
    const worker = this.spawn();
    worker.addEventListener('error', (event) => {
      if (this.running?.worker !== worker) return;
      this.pending?.fail(new Error(event.message || 'The computer opponent could not be loaded'));
      this.dispose();
    });
    this.running = { worker, service: wrap<OpponentService>(worker) };
    return this.running;
  }
}

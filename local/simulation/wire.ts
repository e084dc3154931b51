import { EventEmitter } from 'node:events';

/** One end of a connection inside this process, as a socket of the server's library behaves. */
export class End extends EventEmitter {
  readonly bufferedAmount = 0;
  isOpen = true;

  constructor(
    private readonly deliver: (frame: string | Uint8Array) => void,
    private readonly onClose: () => void,
    /** Whether a ping gets through and is answered. */
    private readonly isAlive = () => true,
  ) {
    super();
  }

  send(frame: string | Uint8Array): void {
    if (this.isOpen) this.deliver(frame);
  }

  ping(): void {
    if (this.isAlive()) this.emit('pong');
  }

  close(): void {
    if (!this.isOpen) return;
    this.isOpen = false;
    this.emit('close');
    this.onClose();
  }

  terminate(): void {
    this.close();
  }
}

/** The two ends of a connection without any delay. */
export function directLine(): { near: End; far: End } {
  const near: End = new End(
    (frame) => far.emit('message', frame, true),
    () => far.close(),
  );
  const far: End = new End(
    (frame) => near.emit('message', frame, false),
    () => near.close(),
  );
  return { near, far };
}

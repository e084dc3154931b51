import { createServer, type IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { expect, type Page } from '@playwright/test';
import { WebSocket, WebSocketServer } from 'ws';
import { GameRespCode } from '#protocol/codes.ts';
import { GameRequest, parseFrame } from '#protocol/envelope.ts';
import { GameOp, svrToLocalOp } from '#protocol/operations.ts';

type Direction = 'toServer' | 'toPage';

/** Decides the fate of a frame: `pass` sends it on, as often and as late as it is called. */
export type Tamper = (pass: () => void) => void;

/** The line between one page and the server's socket, which can be cut and tampered with. */
export class Link {
  /** The operations that the page has sent, and those of them that were passed on. */
  readonly sent: number[] = [];
  readonly delivered: number[] = [];
  private isUp = true;
  private loggedIn: WebSocket | undefined;
  private trap: { direction: Direction; op: GameOp; tamper: Tamper } | undefined;
  private readonly sockets = new WebSocketServer({ noServer: true });
  private readonly http = createServer().on('upgrade', (request, stream, head) => this.connect(request, stream, head));

  constructor(private readonly serverUrl: string) {}

  get isLoggedIn(): boolean {
    return this.loggedIn?.readyState === WebSocket.OPEN;
  }

  /** Leads the page's sockets through here. For `prepare`. */
  readonly attach = async (page: Page): Promise<void> => {
    await new Promise<void>((resolve) => this.http.listen(0, '127.0.0.1', resolve));
    page.on('close', () => {
      this.cut();
      this.http.close();
    });
    const address = this.http.address();
    await page.addInitScript(redirectSockets, `127.0.0.1:${typeof address === 'object' && address?.port}`);
  };

  /** New connections fail too, until `restore`. */
  cut(): void {
    this.isUp = false;
    for (const socket of this.sockets.clients) socket.terminate();
  }

  restore(): void {
    this.isUp = true;
  }

  /** Tampers with the next frame of that operation, which `cause` brings about. */
  async catching(direction: Direction, op: GameOp, tamper: Tamper, cause: () => Promise<unknown>): Promise<void> {
    this.trap = { direction, op, tamper };
    await cause();
    await expect.poll(() => this.trap, { message: 'the frame comes by', intervals: [20] }).toBeUndefined();
  }

  private connect(request: IncomingMessage, stream: Duplex, head: Buffer): void {
    const refuse = () => stream.destroy();
    stream.on('error', refuse);
    if (!this.isUp) return void refuse();
    const server = new WebSocket(`${this.serverUrl.replace('http', 'ws')}${request.url}`);
    server.on('error', refuse).on('close', refuse);
    server.on('open', () => {
      if (!this.isUp || stream.destroyed) return server.close();
      this.sockets.handleUpgrade(request, stream, head, (page) => this.join(page, server));
    });
  }

  private join(page: WebSocket, server: WebSocket): void {
    // Closed in good order, so that what has been passed on still arrives.
    page.on('close', () => server.close()).on('error', () => server.close());
    page.on('message', (data) => {
      if (!(data instanceof Uint8Array)) return;
      const { op } = svrToLocalOp(GameRequest.decode(data).op);
      this.sent.push(op);
      this.relay('toServer', op, () => {
        this.delivered.push(op);
        server.send(data);
      });
    });
    server.on('message', (data) => {
      const text = data.toString();
      const { op = 0, code } = parseFrame(text) ?? {};
      if (op === GameOp.LOGIN && code === GameRespCode.SUCCESS) this.loggedIn = page;
      this.relay('toPage', svrToLocalOp(op).op, () => page.send(text));
    });
  }

  private relay(direction: Direction, op: number, pass: () => void): void {
    const { trap } = this;
    if (trap?.direction === direction && trap.op === op) {
      this.trap = undefined;
      trap.tamper(pass);
    } else if (this.isUp) {
      pass();
    }
  }
}

/** Runs in the page. */
function redirectSockets(host: string): void {
  globalThis.WebSocket = class extends globalThis.WebSocket {
    constructor(url: string | URL) {
      super(Object.assign(new URL(url), { host }));
    }
  };
}

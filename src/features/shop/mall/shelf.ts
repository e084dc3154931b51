import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';

/** One tab's goods. They come whole, and stay while they are asked for again. */
export class Shelf<Row> {
  @observable rows: readonly Row[] | undefined;
  @observable failure: string | undefined;

  constructor(
    private readonly owner: Owner,
    private readonly request: () => Promise<{ ok: true; data: readonly Row[] } | { ok: false; msg: string }>,
    private readonly onRows?: (rows: readonly Row[]) => unknown,
  ) {}

  clear(): void {
    this.rows = undefined;
  }

  async load(): Promise<void> {
    this.failure = undefined;
    const reply = await this.owner.own(this.request());
    if (reply.ok) {
      this.rows = [...(reply.data ?? [])];
      this.onRows?.(this.rows);
    } else this.failure = reply.msg;
  }
}

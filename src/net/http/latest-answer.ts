/**
 * For what is asked again before its answer has come. An answer that a later one has overtaken counts for nothing: a slow
 * "unpaid" must not undo a "paid".
 */
export class LatestAnswer {
  private asked = 0;
  private answered = 0;

  async of<Reply extends { ok: boolean }>(request: Promise<Reply>): Promise<Reply | undefined> {
    const turn = ++this.asked;
    const reply = await request;
    if (turn < this.answered) return undefined;
    if (reply.ok) this.answered = turn;
    return reply;
  }
}

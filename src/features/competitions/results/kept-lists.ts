import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { AdaptionList } from '#ui/widgets/adaption-list.ts';

/** A list for each round and group that has been looked at, so that going back to one asks for nothing. */
export class KeptLists<Kept extends { list: Pick<AdaptionList<unknown>, 'reload' | 'failure'> }> {
  @observable shown: Kept | undefined;
  private readonly kept = new Map<string, Kept>();

  constructor(private readonly owner: Owner) {}

  /** At each showing of the screen. */
  reset(): void {
    this.kept.clear();
    this.shown = undefined;
  }

  show(key: string, make: () => Kept): void {
    const known = this.kept.get(key);
    const shown = known ?? make();
    this.shown = shown;
    if (known) return;
    this.kept.set(key, shown);
    uicenter.tellFailuresOf(this.owner, shown.list);
    shown.list.reload();
  }
}

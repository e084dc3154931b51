import { observable } from '#engine/observable.ts';
import type { AdaptionList } from '#ui/widgets/adaption-list.ts';

/** A list for each round and group that has been looked at, so that going back to one asks for nothing. */
export class KeptLists<Kept extends { list: Pick<AdaptionList<unknown>, 'reload' | 'failure' | 'pagesLoaded'> }> {
  @observable shown: Kept | undefined;
  private readonly kept = new Map<string, Kept>();

  /** At each showing of the screen. */
  reset(): void {
    this.kept.clear();
    this.shown = undefined;
  }

  show(key: string, make: () => Kept): void {
    const known = this.kept.get(key);
    const shown = known ?? make();
    this.shown = shown;
    const { list } = shown;
    this.kept.set(key, shown);
    // A list whose first page has failed holds nothing to go back to.
    if (!known || (list.failure && list.pagesLoaded === 0)) list.reload();
  }
}

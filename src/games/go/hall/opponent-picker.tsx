/*
 * Lists a few strengths as choices and remembers the one tapped last. A tap only stores the
 * strength; since that field is observed, the page is drawn again with a price under that row and
 * under no other.
 */
import { observable } from '#engine/observable.ts';
import { HallPanel } from '#halls/hall-panel.ts';
import { ChoicePage } from '#halls/rooms/choice-page.tsx';
import { GameKind } from '#protocol/kinds.ts';
import { Text } from '#ui/kit/layout.tsx';

const STRENGTHS = ['10k', '11k', '12k', '13k'];

/** Shows the price of each computer opponent. None of them can be played yet. */
export class UIAiSelectFight extends HallPanel {
  protected readonly kind = GameKind.go;
  @observable private chosen: string | undefined = undefined;

  override onLoadCompleted(): void {
    // No price shows after loading until a row is tapped.
    this.chosen = undefined;
  }

  render() {
    const choices = STRENGTHS.map((strength) => ({
      name: `btn_${strength}`,
      mark: '弈',
      label: strength,
      hint: strength === this.chosen && <Text name="label_price" tone="cinnabar" bold>{`${strength}钻石`}</Text>,
      onTap: () => (this.chosen = strength),
    }));
    return <ChoicePage kind={this.kind} title="选择对手" rules choices={choices} />;
  }
}

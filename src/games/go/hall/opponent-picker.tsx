import { BookOpen } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { showRules } from '#halls/frame/entries.ts';
import { HallPanel } from '#halls/hall-panel.ts';
import { GameKind } from '#protocol/kinds.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { RadioGroup } from '#ui/kit/choice.tsx';
import { Card, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';

const STRENGTHS = ['10k', '11k', '12k', '13k'].map((value) => ({ value, label: value }));

/** Shows the price of each computer opponent. None of them can be played yet. */
export class UIAiSelectFight extends HallPanel {
  protected readonly kind = GameKind.go;
  @observable private chosen: string | undefined = undefined;

  override onLoadCompleted(): void {
    this.chosen = undefined;
  }

  render() {
    const { chosen } = this;
    const rules = <IconButton name="btn_rule" icon={BookOpen} label="规则" onTap={() => showRules(this.kind)} />;
    return (
      <Page title="选择对手" actions={rules}>
        <Card title="对手棋力">
          <RadioGroup options={STRENGTHS} columns={1} value={chosen} onChange={(value) => (this.chosen = value)} />
        </Card>
        {chosen && <Text name="label_price" size="xl" tone="cinnabar" bold center>{`${chosen}钻石`}</Text>}
      </Page>
    );
  }
}

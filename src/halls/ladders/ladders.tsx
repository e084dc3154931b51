/*
 * Shows what score each level of a game needs, as one table or as several behind tabs. A subclass
 * supplies the ladders, and the selected tab is an index into them. ScoreRulePanel builds the
 * usual pair from one score rule and lets the screen's data choose the tab shown first.
 */
import type { LevelRow, ScoreRule } from '#core/tables.ts';
import { observable } from '#engine/observable.ts';
import { Tabs } from '#ui/kit/choice.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { SCROLLS } from '#ui/kit/scrolls.ts';
import { Empty } from '#ui/kit/status.tsx';
import { HallPanel } from '../hall-panel.ts';
import css from './ladders.module.css';

export interface Ladder {
  /** The name of its tab. */
  name: string;
  label: string;
  /**
   * Without it the line under the table stays empty.
   */
  tip?: string;
  /** Lowest first; absent while the table loads. */
  levels: readonly LevelRow[] | undefined;
}

const tipOf = (label: string) => `${label}初始分为0;\n分数低者赢了分数高者，获得的积分更多。`;

export const ABILITY_LADDER = { label: '棋力等级', tip: tipOf('棋力等级') };
export const POINTS_LADDER = { label: '积分等级', tip: tipOf('积分等级') };

export abstract class LaddersPanel<Data = undefined> extends HallPanel<Data> {
  /**
   * An index into what `ladders()` returns, so reordering that list changes what a stored tab
   * means.
   */
  @observable protected tab = 0;

  /** A single ladder gets no tabs. */
  protected abstract ladders(): readonly Ladder[];

  override onLoadCompleted(): void {
    // Goes back to the first ladder each time loading completes, whatever tab was chosen before.
    this.tab = 0;
  }

  render() {
    // Asked again on each render instead of being kept, so a table that has arrived since is
    // picked up.
    const ladders = this.ladders();
    // An index with no ladder falls back to an empty object, which leaves `levels` undefined and
    // shows the empty notice instead of throwing.
    const { levels, tip } = ladders[this.tab] ?? {};
    return (
      <Dialog title="等级说明" closeName="btn_cancel" onClose={() => this.close()}>
        {ladders.length > 1 && (
          <Tabs
            variant="pills"
            options={ladders.map(({ name, label }, value) => ({ name, label, value }))}
            value={this.tab}
            onChange={(tab) => (this.tab = tab)}
          />
        )}
        <div key={this.tab} class={css.scroller} data-name="list_level" {...SCROLLS}>
          {levels ? <LevelTable levels={levels} /> : <Empty>暂无等级说明</Empty>}
        </div>
        <Text name="label_tip" size="s" tone="soft" center>
          {tip}
        </Text>
      </Dialog>
    );
  }
}

/** The two ladders of one table. The data "score" opens the second. */
export abstract class ScoreRulePanel extends LaddersPanel<string | undefined> {
  protected abstract scoreRule(): ScoreRule | undefined;

  override onLoadCompleted(): void {
    // The numbers match the order in `ladders()` below: 'score' gives 1, the points ladder, and
    // anything else, undefined included, gives 0.
    this.tab = this.data === 'score' ? 1 : 0;
  }

  protected ladders(): Ladder[] {
    const { ability, score } = this.scoreRule() ?? {};
    // The ability table comes in two halves, joined left first: with 10 rows on the left and 8 on
    // the right, right's first row becomes the eleventh. The `&&` keeps a missing table undefined,
    // so it reads as still loading and not as an empty ladder.
    return [
      { ...ABILITY_LADDER, name: 'img_ability', levels: ability && [...ability.left, ...ability.right] },
      { ...POINTS_LADDER, name: 'img_score', levels: score },
    ];
  }
}

/**
 * The level is the row's key, so it has to be unique within one ladder. Rows appear in the order
 * given.
 */
function LevelTable({ levels }: { levels: readonly LevelRow[] }) {
  return (
    <table class={css.table}>
      <thead>
        <tr>
          <th>等级</th>
          <th>分数</th>
        </tr>
      </thead>
      <tbody>
        {levels.map(({ level, score }) => (
          <tr key={level}>
            <td>{level}</td>
            <td>{score}</td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}

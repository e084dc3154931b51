/*
 * Lets the player pick one difficulty level of a competition. The loaded list is stored once, and
 * each row shows a level's title, its total points and its question count. A tap on the row hands
 * the level's count to the callback that the opener supplied. The arrow button only changes which
 * rows are unfolded, a state the screen holds as a list of keys and passes down as a flag.
 */
import { ChevronDown, ChevronUp } from 'lucide-preact';
import { getNumFromCnnum } from '#core/text/numerals.ts';
import { observable } from '#engine/observable.ts';
import type { DifficultyChoice } from '#play/difficulty.ts';
import type { DifficultyLevel } from '#protocol/replies/competitions.ts';
import { IconButton, Tap } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Empty } from '#ui/kit/status.tsx';
import { Screen } from '#ui/screen.ts';
import { recordsIn } from '../parts.tsx';
import css from './detail.module.css';

/**
 * A level with count 10 and title A has the key "10:A". Two levels that agree in both would unfold
 * and fold together.
 */
const keyOf = ({ title, count }: DifficultyLevel) => `${count}:${title}`;

function UICompetitionSelectDifficultyInfoItem({ questions }: Pick<DifficultyLevel, 'questions'>) {
  return (
    <ul class={css.questions}>
      {questions?.map(({ win }, index) => (
        <li key={index}>
          第{index + 1}题：{win}积分
        </li>
      ))}
    </ul>
  );
}

interface LevelProps {
  level: DifficultyLevel;
  isOpen: boolean;
  onChoose: () => unknown;
  onToggle: () => unknown;
}

function UICompetitionSelectDifficultyItem({ level, isOpen, onChoose, onToggle }: LevelProps) {
  // A missing list becomes an empty one, so the total is 0 instead of an error. Wins of 1, 2 and 3
  // show as 6.
  const { title, questions = [] } = level;
  return (
    <section class={css.level} data-name="item_level">
      <Tap name="btn_level" class={css.choose} onTap={onChoose}>
        <b>{title}</b>
        <span>
          <em>{questions.reduce((sum, { win }) => sum + win, 0)}</em>积分 (共{getNumFromCnnum(questions.length)}题)
        </span>
      </Tap>
      <IconButton
        name="btn_details"
        icon={isOpen ? ChevronUp : ChevronDown}
        label="各题积分"
        selected={isOpen}
        onTap={onToggle}
      />
      {isOpen && <UICompetitionSelectDifficultyInfoItem questions={questions} />}
    </section>
  );
}

export class UICompetitionSelectDifficulty extends Screen<DifficultyChoice> {
  @observable private levels: readonly DifficultyLevel[] = [];
  /** The levels whose puzzles are shown. */
  @observable private opened: readonly string[] = [];

  override onLoadCompleted({ list }: DifficultyChoice): void {
    this.levels = recordsIn(list);
    // A key left from an earlier list could match a level of the new one and show it unfolded.
    this.opened = [];
  }

  private toggle(key: string): void {
    // Builds a new array, because the stored one is readonly. Toggling "5:B" in ["10:A"] gives
    // ["10:A", "5:B"], and toggling it again takes it out.
    this.opened = this.opened.includes(key) ? this.opened.filter((other) => other !== key) : [...this.opened, key];
  }

  render() {
    return (
      <Page title="选择难度" tone="teal">
        {this.levels.map((level, index) => (
          <UICompetitionSelectDifficultyItem
            key={index}
            level={level}
            isOpen={this.opened.includes(keyOf(level))}
            onChoose={() => this.data.callback(level.count)}
            onToggle={() => this.toggle(keyOf(level))}
          />
        ))}
        {this.levels.length === 0 && <Empty>暂无可选难度</Empty>}
      </Page>
    );
  }
}

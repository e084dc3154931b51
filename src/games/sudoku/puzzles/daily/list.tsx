/*
 * Shows the day's puzzles as a screen, with footer buttons that open the history and the feathers.
 * The puzzles arrive as the screen's data and go into one DaySlots object, which Slots then draws
 * from. A tap on a picture is counted for analytics through `count` before Slots asks for the game
 * to open.
 */
import { CalendarDays, Feather } from 'lucide-preact';
import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea, SudokuPlay } from '#net/analytics/analytics-events.ts';
import type { DailyDifficulty, DSudokuDailyQuestion } from '#protocol/replies/sudoku-daily.ts';
import { Button } from '#ui/kit/button.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { BgmType, UILayer, uiCreateGroup } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './daily.module.css';
import { DaySlots } from './day.ts';
import { Slots } from './slots.tsx';

const COUNTED_AS = { 1: 'easy', 2: 'normal', 3: 'hard', 4: 'veryhard', 5: 'hell' } as const;

/**
 * Runs at each tap on a picture, also for an empty slot or a solved puzzle, so the figures count
 * taps and not games started. Difficulty 4, for example, sends `sudoku_exercises_veryhard`,
 * followed by the matching event for the daily area.
 */
function count(difficulty: DailyDifficulty): void {
  calculate.sendEvent(`sudoku_exercises_${COUNTED_AS[difficulty]}`);
  calculate.sendApiEvent('MATCHING_SUCCESS', BehaviorArea.sudoku, SudokuPlay.daily);
}

const showHistory = () => uicenter.show('SudokuDailyHistory', UILayer.sceneTop);
const showFeathers = () => uicenter.show('SudokuPlume', UILayer.sceneTop, { group: uiCreateGroup.sudoku });

/** Today's five puzzles. */
export class UISudokuDailyTest extends Screen<readonly DSudokuDailyQuestion[]> {
  private readonly slots = new DaySlots();

  override bgmType(): BgmType {
    return BgmType.sudoku;
  }

  override onLoadCompleted(puzzles: readonly DSudokuDailyQuestion[]): void {
    this.slots.fill(puzzles);
    this.slots.follow(this);
  }

  render() {
    const footer = (
      <div class={css.pair}>
        <Button name="btn_history" variant="gold" icon={CalendarDays} onTap={showHistory}>
          往期题目
        </Button>
        <Button name="btn_plume" variant="gold" icon={Feather} onTap={showFeathers}>
          我的羽毛
        </Button>
      </div>
    );
    return (
      <Page tone="teal" title="每日五题" footer={footer}>
        <Text size="s" tone="soft" center>
          首次作答即答对，可得羽毛并计入排行
        </Text>
        <Slots slots={this.slots} onChoose={count} />
      </Page>
    );
  }
}

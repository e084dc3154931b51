/*
 * Describes the sudoku hall as a table of entries for the shared GameHall, which runs them and
 * supplies the common behaviour. Entries found in other halls come from StandardEntries, made here
 * for sudoku, and the rest are spelled out with an errand or a screen to open as their run.
 * Besides the table, the class adds two things to the base class: the advertisements, loaded along
 * with the hall's other requests, and the newcomer guide, created once the hall has loaded.
 */
import {
  CalendarCheck,
  ClipboardPen,
  Coins,
  Dumbbell,
  GraduationCap,
  Medal,
  MessagesSquare,
  MonitorPlay,
  Mountain,
} from 'lucide-preact';
import { DUser } from '#core/user.ts';
import { StandardEntries } from '#halls/frame/entries.ts';
import type { HallEntry } from '#halls/frame/entry.ts';
import { GameHall, type HallTable } from '#halls/frame/hall.tsx';
import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea, SudokuPlay } from '#net/analytics/analytics-events.ts';
import { GameKind } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import { uicenter } from '#ui/uicenter.ts';
import { createNewGuide } from '../guide/guide.tsx';
import { AdBanner } from './banner.tsx';
import {
  showAthleteRecord,
  showCoinRooms,
  showDailyPuzzles,
  showForum,
  showLevelExams,
  showLevels,
  showMockExams,
  showQuickMatches,
  showRanking,
} from './errands.ts';

const kind = GameKind.sudoku;
const { sceneTop } = UILayer;
const entry = new StandardEntries(kind);

/**
 * Works on a copy and replaces hiddenIn as a whole, so any value the entry already had there is
 * lost. A hidden entry is left out of the hall, unlike the friend rooms, which stay in the court
 * build and answer a tap with a message. With the whole more list hidden, the hall test finds no
 * btn_more either.
 */
const hiddenInCourt = (hidden: HallEntry): HallEntry => ({ ...hidden, hiddenIn: ['court'] });

export class UIHallSudoku extends GameHall {
  /**
   * The hall is the owner of the banner's requests and slides.
   */
  private readonly ads = new AdBanner(this);

  /**
   * Where a standard entry is spread, the fields written after it win, so hint, play and run must
   * stay below the spread. The lead, for example, keeps the name of the standard quick entry but
   * runs showQuickMatches.
   */
  protected readonly table: HallTable = {
    kind,
    motto: '九宫方寸 心中有数',
    card: (data) => uicenter.show('SudokuPersonalMessage', sceneTop, { data }),
    // A function rather than a value, so the rank is read from the user when it is asked for and
    // not when the hall is built.
    rank: () => DUser.sudokuPositionRank,
    lead: {
      ...entry.quick('sudoku_play_random'),
      hint: '同题抢填，即刻开局',
      play: [BehaviorArea.sudoku, SudokuPlay.match],
      run: showQuickMatches,
    },
    matches: [
      {
        name: 'btn_gold_fight',
        label: '金币场',
        hint: '入座争胜',
        icon: Coins,
        event: 'sudoku_play_coin',
        play: [BehaviorArea.sudoku, SudokuPlay.goldTable],
        bannable: true,
        run: showCoinRooms,
      },
      {
        ...entry.friends(opens('SudokuCreateFight')),
        hint: '以数会友',
        play: [BehaviorArea.sudoku, SudokuPlay.friendRoom],
      },
      {
        name: 'btn_teach',
        label: '数独教学',
        hint: '从零学起',
        icon: MonitorPlay,
        event: 'sudoku_teach',
        run: opens('UISudokuTeach'),
      },
    ],
    practice: [
      {
        name: 'btn_daily',
        label: '每日五题',
        hint: '天天都有新题',
        icon: CalendarCheck,
        event: 'sudoku_exercises',
        run: showDailyPuzzles,
      },
      {
        name: 'btn_pass',
        label: '数独闯关',
        hint: '由易到难步步高',
        icon: Mountain,
        event: 'sudoku_hurdle',
        run: showLevels,
      },
    ],
    shortcuts: [
      entry.watch((data) => uicenter.show('SudokuWatchFight', sceneTop, { data })),
      entry.records('sudoku_history', opens('SudokuReviewFight')),
      {
        name: 'btn_simulation',
        label: '模拟考试',
        icon: ClipboardPen,
        notInCourt: true,
        run: showMockExams,
      },
      {
        name: 'btn_exam_level',
        label: '考级',
        icon: GraduationCap,
        run: showLevelExams,
      },
      {
        name: 'btn_athlete',
        label: '运动员',
        icon: Medal,
        notInCourt: true,
        event: 'sudoku_athletes',
        run: showAthleteRecord,
      },
      {
        name: 'btn_forum',
        label: '论坛',
        icon: MessagesSquare,
        notInCourt: true,
        event: 'sudoku_forum',
        run: showForum,
      },
    ],
    bar: [
      entry.mall(),
      entry.ranking(showRanking),
      hiddenInCourt(entry.backpack(() => uicenter.show('Package', sceneTop, { data: kind }))),
    ],
    more: [
      entry.messages(() => uicenter.show('CommonMessage', sceneTop, { data: kind })),
      entry.settings(opens('SudokuSetting')),
      entry.hallRules(),
      { name: 'btn_train', label: '训练', icon: Dumbbell, run: () => uicenter.createWaitBox('暂未开放') },
    ].map(hiddenInCourt),
    marquee: true,
    // Rendered on demand from the banner's current slides, so it can appear after the hall itself,
    // once the ads have arrived.
    banner: () => this.ads.render(),
    currenciesHiddenIn: ['androidReview'],
    onLeft: () => calculate.sendApiEvent('MODULE', BehaviorArea.leftSudoku, 1),
  };

  override onLoadCompleted(): void {
    super.onLoadCompleted();
    // Comes after the base class has loaded, since at a first visit the guide lies over the hall.
    // The key from seenKey is what keeps it away later.
    createNewGuide();
  }

  protected override ask(): void {
    super.ask();
    // Not awaited, so slow advertisements hold up neither the base class's requests nor the hall.
    void this.ads.load();
  }
}

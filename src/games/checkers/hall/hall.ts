/*
 * Describes the checkers hall as one table, which the shared `GameHall` turns into a screen.
 * `StandardEntries` supplies the common entries, and the table gives them their actions and adds
 * the ones special to checkers. Endgames and daily puzzles fetch their data before their screens
 * open, while entries made with `opens` need none.
 */
import { CalendarCheck, GraduationCap, Mountain } from 'lucide-preact';
import { DVersion } from '#core/config/build.ts';
import { StandardEntries } from '#halls/frame/entries.ts';
import { fetches } from '#halls/frame/entry.ts';
import { GameHall, type HallTable } from '#halls/frame/hall.tsx';
import { DCheckersDaily } from '#modes/daily/services.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { LoginMgr } from '#net/session/login.ts';
import { GameKind, PassType } from '#protocol/kinds.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import { uicenter } from '#ui/uicenter.ts';

const kind = GameKind.checkers;
const group = uiCreateGroup.checkers;
const layer = UILayer.sceneTop;
const entry = new StandardEntries(kind);

/**
 * Wrapped in a function, so that the list is requested on a tap and not when the module loads.
 */
const showEndgames = fetches(
  () => LHttpAPI.reqCheckPointList(kind, PassType.NORMAL),
  (data) => uicenter.show('CheckersEndgameHall', layer, { data }),
);

const showDailyPuzzles = fetches(DCheckersDaily.DCheckersDailyDay.reqCheckersDailyDay, (data) =>
  uicenter.show('CheckersDailyHall', layer, { data, group }),
);

export class UICheckersHall extends GameHall {
  /**
   * Fields written after a spread entry win, which is how the friend and records entries get their
   * button names. `hiddenIn` lists the builds that leave an entry out, while `greyInCourt` leaves
   * the exam in place and able to open its tip. The `map` after `more` sets `hiddenIn` on all its
   * rows and replaces any value they brought along, so a row there cannot have a list of its own
   * without changing that step.
   */
  protected readonly table: HallTable = {
    kind,
    motto: '百格纵横 一跃封王',
    card: (data) => uicenter.show('CheckersPersonalMessage', layer, { data }),
    lead: entry.quick('checkers_play_random'),
    matches: [
      entry.rated('checkers_play_random'),
      entry.computer('checkers_play_robot', opens('CheckersAiFight')),
      { ...entry.friends(opens('CheckersCreateFight')), name: 'btn_create_fight' },
    ],
    practice: [
      {
        name: 'btn_pass',
        label: '残局闯关',
        hint: '弃子连跳见巧思',
        icon: Mountain,
        run: showEndgames,
      },
      {
        name: 'btn_everyday_fight',
        label: '每日一题',
        hint: '每天进步一小格',
        icon: CalendarCheck,
        run: showDailyPuzzles,
      },
    ],
    shortcuts: [
      entry.watch((data) => uicenter.show('CheckersWatchFight', layer, { data })),
      { ...entry.records('checkers_history', opens('CheckersManual')), name: 'btn_review_fight' },
      {
        name: 'btn_online_exam',
        label: '考级',
        icon: GraduationCap,
        hiddenIn: ['appleReview'],
        greyInCourt: true,
        run: opens('UICheckersExamTip'),
      },
    ],
    bar: [
      entry.mall(),
      entry.ranking(() => uicenter.show('UIRank', layer, { data: { type: kind } })),
      { ...entry.backpack(() => uicenter.show('Package', layer, { data: kind })), hiddenIn: ['partner', 'court'] },
    ],
    more: [
      entry.messages(() => uicenter.show('CommonMessage', layer, { data: kind, group })),
      entry.settings(opens('CheckersSetting')),
      entry.hallRules(),
      entry.gameRules(),
    ].map((row) => ({ ...row, hiddenIn: ['court'] })),
    partnerMatches: true,
    onLeft() {
      // Leaving ends the session in the TV edition alone; elsewhere the player stays logged in.
      if (DVersion.checkIsVekuTV()) LoginMgr.exitLogin();
    },
  };
}

import { CalendarCheck, ChartNoAxesColumn, GraduationCap, Mountain } from 'lucide-preact';
import { StandardEntries } from '#halls/frame/entries.ts';
import { fetches } from '#halls/frame/entry.ts';
import { GameHall, type HallTable } from '#halls/frame/hall.tsx';
import { DGoBangeDaily } from '#modes/daily/services.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { GameKind, PassType } from '#protocol/kinds.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import { uicenter } from '#ui/uicenter.ts';

const kind = GameKind.gobang;
const entry = new StandardEntries(kind);

/** These screens serve go as well. */
const opensForGobang = (screen: 'GoRank' | 'GoPackage' | 'GoChessMaunal' | 'GoMessage') => () =>
  uicenter.show(screen, UILayer.sceneTop, { data: kind });

const showLevels = fetches(
  () => LHttpAPI.reqCheckPointList(kind, PassType.NORMAL),
  (data) => uicenter.show('GoBangEndgameHall', UILayer.sceneTop, { data }),
);

const showDailyPuzzles = fetches(DGoBangeDaily.DGoBangDailyDay.reqGoBangDailyDay, (data) =>
  uicenter.show('GoBangDailyHall', UILayer.sceneTop, { data, group: uiCreateGroup.gobang }),
);

export class UIHallGoBang extends GameHall {
  protected readonly table: HallTable = {
    kind,
    motto: '五子连珠 一线制胜',
    card: (data) => uicenter.show('GoBangPersonalMessage', UILayer.sceneTop, { data }),
    // This hall's matches are counted under the chess hall's name.
    lead: entry.quick('chess_play_random'),
    matches: [
      entry.rated('chess_play_random'),
      entry.computer('gobang_play_robot', opens('GoBangAiFight')),
      entry.friends(opens('GoBangFriendsFight')),
    ],
    practice: [
      {
        name: 'btn_endgame_fight',
        label: '闯关',
        hint: '步步紧逼巧连珠',
        icon: Mountain,
        run: showLevels,
      },
      { name: 'btn_everyday', label: '每日一题', hint: '日进一子不间断', icon: CalendarCheck, run: showDailyPuzzles },
    ],
    shortcuts: [
      entry.watch((data) => uicenter.show('GoBangWatchFight', UILayer.sceneTop, { data })),
      { ...entry.records('gobang_history', opensForGobang('GoChessMaunal')), hiddenIn: ['partner'] },
      { name: 'btn_number_rank', label: '局数榜', icon: ChartNoAxesColumn, run: opens('UINumberRank') },
      {
        name: 'btn_exam',
        label: '考级',
        icon: GraduationCap,
        notInCourt: true,
        hiddenIn: ['appleReview'],
        run: opens('GoBangSelectHall'),
      },
    ],
    bar: [
      entry.mall(),
      entry.ranking(opensForGobang('GoRank')),
      { ...entry.backpack(opensForGobang('GoPackage')), hiddenIn: ['partner', 'court'] },
    ],
    more: [
      entry.messages(opensForGobang('GoMessage')),
      entry.settings(() => uicenter.show('GoSetting', UILayer.sceneTop)),
      entry.hallRules(),
      { ...entry.gameRules(), event: 'gobang_more_way' as const },
    ].map((each) => ({ ...each, hiddenIn: ['court'] })),
  };
}

/*
 * Lays out the chess hall as one table that the common hall screen draws: matches, practice,
 * shortcuts, the bar and further entries. Standard entries come from a shared builder made for
 * chess, and the others name their own label, icon and action. Actions either open a screen at
 * once or fetch its data first and open it with the answer.
 */
import { CalendarCheck, GraduationCap, Grid3x3, Mountain } from 'lucide-preact';
import { Certification } from '#halls/frame/certification.ts';
import { clubsEntry } from '#halls/frame/clubs.ts';
import { StandardEntries } from '#halls/frame/entries.ts';
import { fetches } from '#halls/frame/entry.ts';
import { GameHall, type HallTable } from '#halls/frame/hall.tsx';
import { DChessDaily } from '#modes/daily/services.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { GameKind, PassType } from '#protocol/kinds.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import { uicenter } from '#ui/uicenter.ts';
import { computerGame } from './choices.ts';

const kind = GameKind.chess;
/**
 * Handed to the screens opened with it, so that they belong to the chess group.
 */
const group = uiCreateGroup.chess;
const entry = new StandardEntries(kind);

/**
 * Wrapped in a function because the request takes arguments: it is built when the entry is run,
 * not when the module loads.
 */
const showEndgames = fetches(
  () => LHttpAPI.reqCheckPointList(kind, PassType.NORMAL),
  (data) => uicenter.show('ChessEndgameHall', UILayer.sceneTop, { data }),
);

/**
 * Fetches the day's puzzles first and passes them on as the screen's data, together with the chess
 * group.
 */
const showDailyPuzzles = fetches(DChessDaily.DChessDailyDay.reqChessDailyDay, (data) =>
  uicenter.show('ChessDailyHall', UILayer.sceneTop, { data, group }),
);

export class UIChessHall extends GameHall {
  /**
   * Must stay above the table, whose initializer reads it twice, for a shortcut and for the hall
   * itself; class fields are set in the order they are written.
   */
  private readonly certification = new Certification(this, kind);

  /**
   * The lead and the rated match share the name "chess_play_random". The robot entry goes through
   * computerGame, with the level dialog "ChessAiFight" as the way in when there is no game to
   * resume.
   */
  protected readonly table: HallTable = {
    kind,
    motto: '六十四格 王者之争',
    card: (data) => uicenter.show('ChessPersonalMessage', UILayer.sceneTop, { data }),
    lead: entry.quick('chess_play_random'),
    matches: [
      entry.rated('chess_play_random'),
      entry.computer('chess_play_robot', () => computerGame.resumeOr('ChessAiFight')),
      entry.friends(opens('ChessCreateFight')),
    ],
    practice: [
      {
        name: 'btn_endgame_fight',
        label: '残局闯关',
        hint: '绝处逢生见真章',
        icon: Mountain,
        run: showEndgames,
      },
      { name: 'btn_everyday', label: '每日一题', hint: '一日一题手不生', icon: CalendarCheck, run: showDailyPuzzles },
    ],
    shortcuts: [
      entry.watch((data) => uicenter.show('ChessWatchFight', UILayer.sceneTop, { data })),
      { ...entry.records('chess_history', opens('ChessManual')), notInCourt: true },
      { name: 'btn_board', label: '摆棋', icon: Grid3x3, run: opens('ChessBoardHit', group) },
      clubsEntry(kind),
      this.certification.entry,
      { name: 'btn_exam', label: '考级', icon: GraduationCap, run: opens('ChessExamTip', group) },
    ],
    bar: [
      entry.mall(),
      entry.ranking(() => uicenter.show('UIRank', UILayer.sceneTop, { data: { type: kind } })),
      entry.backpack(() => uicenter.show('Package', UILayer.sceneTop, { data: kind })),
    ],
    more: [
      entry.messages(() => uicenter.show('CommonMessage', UILayer.sceneTop, { data: kind, group })),
      entry.settings(opens('ChessSetting')),
      entry.hallRules(),
      entry.gameRules(),
    ],
    certification: this.certification,
  };
}

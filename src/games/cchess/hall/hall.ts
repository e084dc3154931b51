/*
 * Describes the Chinese chess hall as one table, from which the base class GameHall builds the
 * screen. StandardEntries supplies the buttons in their common form, and the entries written out
 * here add what is particular to this game. A tap runs the entry's action; where a screen needs
 * data from the server, `fetches` makes the request and its callback opens the screen with the
 * reply.
 */
import { CalendarCheck, GraduationCap, Grid3x3, Mountain } from 'lucide-preact';
import { DVersion } from '#core/config/build.ts';
import { native } from '#core/native/native.ts';
import { Certification } from '#halls/frame/certification.ts';
import { clubsEntry } from '#halls/frame/clubs.ts';
import { StandardEntries } from '#halls/frame/entries.ts';
import { fetches } from '#halls/frame/entry.ts';
import { GameHall, type HallTable } from '#halls/frame/hall.tsx';
import { DCchessDaily } from '#modes/daily/services.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { LoginMgr } from '#net/session/login.ts';
import { GameKind } from '#protocol/kinds.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import { uicenter } from '#ui/uicenter.ts';
import { computerGame } from './choices.ts';
import { enterEndgames, showExamContact } from './errands.ts';

const kind = GameKind.cchess;
const group = uiCreateGroup.cnchess;
const entry = new StandardEntries(kind);

/**
 * The rules fetched here travel on through CChessCreateRoom to the choice of times, so one request
 * serves the whole path.
 */
const showFriendRooms = fetches(LHttpAPI.reqJoinRule, (data) =>
  uicenter.show('CChessCreateRoom', UILayer.sceneTop, { data }),
);

const showDailyPuzzles = fetches(DCchessDaily.DCchessDailyDay.reqCchessDailyDay, (data) =>
  uicenter.show('CChessDailyHall', UILayer.sceneTop, { data, group }),
);

export class UICChessHall extends GameHall {
  /**
   * Must stay above `table`, whose initialiser reads it: class fields are set in the order they
   * are written, so further down it would still be undefined there.
   */
  private readonly certification = new Certification(this, kind);

  /**
   * In the friends entry `bannable` stands after the spread, because the later property wins over
   * one that the spread may bring. Actions that need an argument are wrapped in arrow functions,
   * so nothing is opened while the table is being built.
   */
  protected readonly table: HallTable = {
    kind,
    motto: '楚河汉界 运筹帷幄',
    currenciesHiddenIn: ['androidReview'],
    // Receives the player's data from the base class and passes it on as the data of the card
    // screen.
    card: (data) => uicenter.show('CChessPersonalMessage', UILayer.sceneTop, { data }),
    lead: entry.quick('cchess_play_random'),
    matches: [
      entry.rated('cchess_play_random'),
      entry.computer('cchess_play_robot', () => computerGame.resumeOr('CChessAiFight')),
      { ...entry.friends(showFriendRooms), bannable: false },
    ],
    practice: [
      {
        name: 'btn_endgame_fight',
        label: '残局闯关',
        hint: '绝处逢生见真章',
        icon: Mountain,
        event: 'cchess_hurdle',
        run: enterEndgames,
      },
      { name: 'btn_everyday', label: '每日一题', hint: '日拱一卒不停步', icon: CalendarCheck, run: showDailyPuzzles },
    ],
    shortcuts: [
      entry.watch((data) => uicenter.show('CChessWatchFight', UILayer.sceneTop, { data })),
      entry.records('cchess_more_history', opens('CChessManual')),
      { name: 'btn_board', label: '摆棋', icon: Grid3x3, run: opens('CChessBoardHit', group) },
      clubsEntry(kind),
      this.certification.entry,
      { name: 'btn_exam', label: '考级', icon: GraduationCap, notInCourt: true, run: showExamContact },
    ],
    bar: [entry.mall(), entry.ranking(opens('CChessRank')), entry.backpack(opens('CChessPackage'))],
    more: [
      entry.messages(opens('CChessMessage')),
      entry.settings(opens('CChessSetting')),
      entry.hallRules(),
      entry.gameRules(),
    ],
    certification: this.certification,
    marquee: true,
    partnerMatches: true,
    // Leaving the hall also ends the login inside WeChat or in the edition that checkIsVekuTV
    // recognises; elsewhere this does nothing.
    onLeft() {
      if (native.isInWeiXin || DVersion.checkIsVekuTV()) LoginMgr.exitLogin();
    },
  };
}

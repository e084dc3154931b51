/*
 * Describes the go hall as one table of entries, grouped by their place, and supplies the actions
 * behind them. Some entries open a screen at once; others fetch its data first and pass the reply
 * on to it. The lead entry runs through a rank check, which ends in the list of times, a failure
 * notice or the rank dialog. The capture contest shares the hall's life: it starts when the hall
 * has loaded and asks again whenever the hall does.
 */
import { CircleDot, IdCard, Mountain, Sprout } from 'lucide-preact';
import { StandardEntries } from '#halls/frame/entries.ts';
import { fetches, runControl } from '#halls/frame/entry.ts';
import { GameHall, type HallTable } from '#halls/frame/hall.tsx';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { DLevelCheck } from '#play/model/checks.ts';
import { GameKind, PassType } from '#protocol/kinds.ts';
import { RankCheckCode } from '#protocol/replies/online-game.ts';
import { UILayer } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import { uicenter } from '#ui/uicenter.ts';
import { CaptureContest } from './capture-contest.ts';

const kind = GameKind.go;
const entry = new StandardEntries(kind);

const showTimes = fetches(LHttpAPI.reqJoinRule, (data) => uicenter.show('GoFastFight', UILayer.sceneTop, { data }));

const showEndgames = fetches(
  () => LHttpAPI.reqCheckPointList(kind, PassType.NORMAL),
  (data) => uicenter.show('GoEndgameHall', UILayer.sceneTop, { data }),
);

export class UIHallGo extends GameHall {
  private readonly capture = new CaptureContest(this);

  /**
   * Where a standard entry is spread and then given `run` or `hiddenIn`, the later key wins, so
   * the local value replaces the one that came with the entry.
   */
  protected readonly table: HallTable = {
    kind,
    motto: '黑白纵横 方寸天地',
    card: (data) => uicenter.show('PersonalMessage', UILayer.sceneTop, { data }),
    lead: { ...entry.quick('go_play_random'), run: () => this.quickMatch() },
    matches: [
      entry.computer('go_play_robot', opens('GoAiFight')),
      entry.friends(opens('GoFriendsFight')),
      {
        name: 'btn_eat',
        label: '吃子赛',
        // Read at each call, so the slogan gives way to the countdown as soon as the contest has
        // one. Only null or undefined falls back to the slogan.
        hint: () => this.capture.countdown ?? '闯关争名次',
        icon: CircleDot,
        run: () => this.capture.enter(),
      },
    ],
    practice: [
      {
        name: 'btn_endgame',
        label: '残局闯关',
        hint: '由易到难破残局',
        icon: Mountain,
        event: 'go_to_confirm',
        run: showEndgames,
      },
      {
        name: 'btn_dieChallenge',
        label: '死活题',
        hint: '做活杀棋练算路',
        icon: Sprout,
        event: 'go_challenge',
        run: opens('GoSolveType'),
      },
    ],
    shortcuts: [
      entry.watch((data) => uicenter.show('GOWatchFight', UILayer.sceneTop, { data })),
      { ...entry.records('go_history', opens('GoChessMaunal')), hiddenIn: ['partner'] },
      {
        name: 'btn_card',
        label: '学习卡',
        icon: IdCard,
        hiddenIn: ['appleReview', 'partner'],
        notInCourt: true,
        event: 'go_card',
        run: opens('CardHall'),
      },
    ],
    bar: [
      entry.mall(),
      entry.ranking(opens('GoRank')),
      { ...entry.backpack(opens('GoPackage')), hiddenIn: ['partner', 'court'] },
    ],
    more: [entry.settings(opens('GoSetting')), entry.messages(opens('GoMessage')), entry.hallRules()].map((item) => ({
      ...item,
      hiddenIn: ['court'],
    })),
    currenciesHiddenIn: ['androidReview'],
  };

  override onLoadCompleted(): void {
    super.onLoadCompleted();
    this.capture.start();
  }

  protected override ask(): void {
    super.ask();
    void this.capture.ask();
  }

  /** A player names his rank before his first match. */
  private async quickMatch(): Promise<void> {
    const check = await this.busy(DLevelCheck.req(kind));
    if (check.ok) return showTimes(this);
    // Only an unplaced player gets past this line. Any other refusal is reported and ends the
    // attempt.
    if (check.code !== RankCheckCode.unplaced) return tellFailure(check);
    // The dialog receives the lead entry itself as its follow-up. Once the rank is saved, the
    // whole entry runs again, check included, and this time it should lead to the times.
    uicenter.show('GOModifyLevel', UILayer.sceneTop, { data: () => runControl(this.table.lead, this) });
  }
}

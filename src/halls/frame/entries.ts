/*
 * Builds the entries that halls put on their tiles, bars and panels, each with its name, label,
 * icon and action. StandardEntries holds the game's kind, from which it makes event names and
 * requests. What differs between halls comes in as an argument: an action to run, an event, or a
 * function that shows the result. Building an entry sends nothing; the work starts when runControl
 * handles a tap.
 */
import {
  Backpack,
  BookOpen,
  Bot,
  CircleHelp,
  Gauge,
  Mail,
  ScrollText,
  Settings,
  Store,
  Swords,
  Trophy,
  Tv,
  Users,
} from 'lucide-preact';
import { GAMES } from '#core/games.ts';
import {
  BehaviorArea,
  BoardPlay,
  type HallControl as Control,
  type TapEvent,
} from '#net/analytics/analytics-events.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { GameListType, type PlayableKind } from '#protocol/kinds.ts';
import type { GameRow } from '#protocol/replies/game-lists.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { fetches, type HallAction, type HallEntry } from './entry.ts';
import { quickMatch, ratedMatch } from './match.ts';

/**
 * The watch entry asks for this many games, and for page 1 only.
 */
const LIVE_PAGE_SIZE = 10;

/**
 * For a game whose key is `go`, the control `mall` gives `go_mall`. The return type admits only
 * names that the analytics events know.
 */
export const hallEvent = (kind: PlayableKind, control: Control): TapEvent => `${GAMES[kind].key}_${control}`;

export function showMall(gameType: PlayableKind): void {
  uicenter.show('Mall', UILayer.sceneTop, { data: { gameType } });
}

export function showRules(type: PlayableKind, ishall = false): void {
  uicenter.show('UIGameRule', UILayer.sceneTop, { data: { type, ishall } });
}

/** The entries that most halls have. A hall spreads one to change a field. */
export class StandardEntries {
  constructor(private readonly kind: PlayableKind) {}

  /**
   * The join rules are fetched anew at each tap, and the match starts only once they arrive. A
   * banned player is stopped before the request.
   */
  quick(event: TapEvent): HallEntry {
    return {
      name: 'btn_fast_fight',
      label: '快速对局',
      hint: '棋逢对手，即刻开局',
      icon: Swords,
      event,
      play: [BehaviorArea.boardGames, BoardPlay.match],
      bannable: true,
      run: fetches(LHttpAPI.reqJoinRule, (rules) => quickMatch(this.kind, rules)),
    };
  }

  /**
   * The spread comes first so that the later fields win. The event, the recorded step and the ban
   * check are those of the quick match.
   */
  rated(event: TapEvent): HallEntry {
    return {
      ...this.quick(event),
      name: 'btn_rank_fight',
      label: '棋力测评',
      hint: '以棋定级',
      icon: Gauge,
      run: fetches(LHttpAPI.reqJoinRule, (rules) => ratedMatch(this.kind, rules)),
    };
  }

  computer(event: TapEvent, run: HallAction): HallEntry {
    // The const assertion keeps this a pair; a plain array would not fit the tuple type of `play`.
    const play = [BehaviorArea.boardGames, BoardPlay.computer] as const;
    // There is no `bannable` here, so a player banned from play can still meet the computer.
    return { name: 'btn_ai_fight', label: '人机对弈', hint: '随时练手', icon: Bot, event, play, run };
  }

  friends(run: HallAction): HallEntry {
    return {
      name: 'btn_friends_fight',
      label: '好友对战',
      hint: '以棋会友',
      icon: Users,
      notInCourt: true,
      event: this.event('play_friend'),
      play: [BehaviorArea.boardGames, BoardPlay.friendRoom],
      bannable: true,
      run,
    };
  }

  /** `show` gets the first page of the running games. */
  watch(show: (games: readonly GameRow[]) => void): HallEntry {
    // Wrapped in a function so that the list is requested at the tap and not when the entry is
    // built.
    const request = () => LHttpAPI.reqGameList(GameListType.all, this.kind, LIVE_PAGE_SIZE, 1);
    // A server may write an empty list as null.
    const run = fetches(request, (games) => show(games ?? []));
    return { name: 'btn_watch_fight', label: '观战', icon: Tv, event: this.event('watch'), run };
  }

  /**
   * The event comes from the caller, unlike the entries that derive theirs from the kind.
   */
  records(event: TapEvent, run: HallAction): HallEntry {
    return { name: 'btn_go_manual', label: '对局记录', icon: ScrollText, event, run };
  }

  mall(): HallEntry {
    return {
      name: 'btn_mall',
      label: '商城',
      icon: Store,
      hiddenIn: ['shopless', 'androidReview', 'partner'],
      event: this.event('mall'),
      // The kind goes along, so the shop knows from which game it was opened.
      run: () => showMall(this.kind),
    };
  }

  ranking(run: HallAction): HallEntry {
    return { name: 'btn_rank', label: '排行', icon: Trophy, event: this.event('list'), run };
  }

  backpack(run: HallAction): HallEntry {
    return {
      name: 'btn_package',
      label: '背包',
      icon: Backpack,
      hiddenIn: ['partner'],
      event: this.event('pack'),
      run,
    };
  }

  messages(run: HallAction): HallEntry {
    // The word stands for the hall's own count, which the hall looks up when it draws the entry
    // and sets to zero on a tap.
    return { name: 'btn_message', label: '消息', icon: Mail, badge: 'unread', event: this.event('more_info'), run };
  }

  settings(run: HallAction): HallEntry {
    return { name: 'btn_setting', label: '设置', icon: Settings, event: this.event('more_set'), run };
  }

  hallRules(): HallEntry {
    // True marks the rules as asked for from the hall; gameRules leaves it false and also sends no
    // event.
    const run = () => showRules(this.kind, true);
    return { name: 'btn_hallrule', label: '玩法说明', icon: CircleHelp, event: this.event('more_way'), run };
  }

  gameRules(): HallEntry {
    return { name: 'btn_rule', label: '对局规则', icon: BookOpen, run: () => showRules(this.kind) };
  }

  private event(control: Control): TapEvent {
    return hallEvent(this.kind, control);
  }
}

import { Trophy } from 'lucide-preact';
import { DNewYearActive } from '#net/activities/new-year.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { BoardPlay, type TapEvent } from '#net/analytics/analytics-events.ts';
import type { RoomRule } from '#play/model/room.ts';
import type { JoinRule } from '#protocol/replies/game-lists.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { NewcomerGuide } from '../frame/guide.tsx';
import { isRated, RuleType, recordMatching, rulesOf, startQuick, startRated } from '../frame/match.ts';
import { HallPanel } from '../hall-panel.ts';
import { type Choice, ChoicePage } from './choice-page.tsx';

export interface TimedPool {
  name: string;
  minutes: number;
  event: TapEvent;
  ruleType: RuleType;
}

export interface MatchTable {
  /** The rating test, with the one of several rated rules that it takes; a game may not offer it. */
  rated: { event: TapEvent; takes: 'first' | 'last' } | undefined;
  pools: readonly TimedPool[];
  /** What else `DRoom.rule` holds in a timed match. */
  board?: RoomRule;
  /** What tells the rule whose players a timed pool counts: its game time, or its `gt`, which is the minutes. */
  countsBy: 'none' | 'gameTime' | 'gt';
  /** The new-year activity ranks the players of each pool. */
  seasonal?: boolean;
}

/** The table that the games with pieces share. */
export const piecesMatchTable = (
  game: 'cchess' | 'chess' | 'checkers',
  countsBy: MatchTable['countsBy'],
  takes: 'first' | 'last',
): MatchTable => ({
  rated: { event: `${game}_play_random_assess`, takes },
  pools: [
    { name: 'btn_five', minutes: 5, event: `${game}_play_random_five`, ruleType: RuleType.byoYomi },
    { name: 'btn_ten', minutes: 10, event: `${game}_play_random_ten`, ruleType: RuleType.stepTime },
    { name: 'btn_twenty', minutes: 20, event: `${game}_play_random_twenty`, ruleType: RuleType.stepTime },
  ],
  countsBy,
  seasonal: true,
});

const MARKS = ['快', '稳', '慢'];

/** The choice among a game's matchmaking pools. Its data are the join rules of all games. */
export abstract class MatchChoice extends HallPanel<readonly JoinRule[]> {
  protected abstract readonly table: MatchTable;
  private readonly guide = new NewcomerGuide(this);

  override onLoadCompleted(): void {
    this.guide.offer(this.matches().map(({ name, onTap }) => ({ target: name, clickFun: onTap })));
  }

  /** Choices after the matches. */
  protected others(): Choice[] {
    return [];
  }

  protected get rules(): JoinRule[] {
    return rulesOf(this.kind, this.data);
  }

  protected countOf(rule: JoinRule | undefined): string | undefined {
    return this.table.countsBy !== 'none' ? `${rule?.gameNumber ?? 0}人在玩` : undefined;
  }

  private choose(event: TapEvent, start: () => void): () => void {
    return () => {
      calculate.sendEvent(event);
      recordMatching(BoardPlay.match);
      start();
    };
  }

  private matches(): Choice[] {
    const { rated, pools } = this.table;
    const timed = pools.map((pool, index) => this.timed(pool, index));
    if (!rated) return timed;
    const rule = this.rules.filter(isRated).at(rated.takes === 'first' ? 0 : -1);
    const onTap = this.choose(rated.event, () => startRated(rule));
    return [{ name: 'btn_test', mark: '测', label: '棋力测评', hint: this.countOf(rule), onTap }, ...timed];
  }

  private timed({ name, minutes, event, ruleType }: TimedPool, index: number): Choice {
    const { board, seasonal, countsBy } = this.table;
    const rules = this.rules.filter(({ gameTime }) => gameTime === minutes * 60);
    const counted =
      countsBy === 'gt' ? this.rules.find(({ gt }) => gt === minutes) : rules.find((rule) => !isRated(rule));
    const since = index + 1;
    const showRanking = () => uicenter.show('UINewYearRank', UILayer.sceneTop, { data: { since, type: this.kind } });
    return {
      name,
      mark: MARKS[index] ?? '',
      label: `${minutes}分钟场`,
      hint: this.countOf(counted),
      aside: seasonal && DNewYearActive.showRankUI && (
        <IconButton name={`btn_rank${since}`} icon={Trophy} label="活动榜" captioned onTap={showRanking} />
      ),
      onTap: this.choose(event, () => startQuick(rules[0], ruleType, board)),
    };
  }

  render() {
    return (
      <>
        <ChoicePage kind={this.kind} title="快速对局" rules choices={[...this.matches(), ...this.others()]} />
        {this.guide.render()}
      </>
    );
  }
}

import { FJSon } from '#core/storage/json-record.ts';
import { DMatchState } from '#protocol/competitions.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DMatchAgainstPlayer, DMatchRankTitle } from '#protocol/replies/competitions.ts';

/** A field may come under its own name or under another key, which then wins. */
abstract class Aliased extends FJSon {
  protected alias(keys: Readonly<Record<string, string>>): void {
    for (const [field, key] of Object.entries(keys)) this.map(field, [key]);
  }
}

/** A competition, or a series, as the lists send it. */
export class DMatch extends Aliased {
  title = '';
  status = DMatchState.NONE_STATE;
  statusText = '';
  startAt = 0;
  endAt = 0;
  competitionCode = '';
  type = GameKind.unknown;
  listUrl?: string;
  showLayout?: number;
  enrollment?: number;
  registeredNum?: number;
  templateUrl?: string;
  matchType?: number;
  num?: number;

  protected override init(): void {
    this.alias({ title: 't', status: 'ss', statusText: 'stt', startAt: 'st', endAt: 'et', competitionCode: 'c' });
    this.alias({
      type: 'tp',
      listUrl: 'lu',
      showLayout: 'lay',
      enrollment: 'em',
      registeredNum: 'rn',
      templateUrl: 'tu',
    });
  }
}

/**
 * The answer to a sign-up. The screens take the order from the player's status.
 * @public
 */
export class DMatchEntryResult extends FJSon {
  orderId?: string;
  hasBonus?: boolean;
  amount?: number;

  protected override init(): void {
    this.map('orderId', ['orderNo', 'order_no']);
  }
}

export class DMatchRound extends Aliased {
  round = 0;
  currentGroup = 0;
  title = '';
  startTime?: number;
  endTime?: number;
  groups?: number[];
  boutCount?: number;

  protected override init(): void {
    this.alias({ round: 'r', currentGroup: 'cr', startTime: 'st', endTime: 'et', groups: 'g', title: 't' });
    this.alias({ boutCount: 'b', bouts: 'bt' });
  }
}

/** A kind of ranking. */
class DMatchAgainstHead extends Aliased {
  name?: string;
  rankType?: number;

  protected override init(): void {
    this.alias({ name: 'n', rankType: 'r' });
  }
}

/** The rounds that have been paired. */
export class DMatchAgainstTitle extends Aliased {
  rounds: DMatchRound[] = [];
  currentRound = 0;
  headTitles: DMatchAgainstHead[] = [];

  protected override init(): void {
    this.alias({ rounds: 'r', currentRound: 'cr', headTitles: 'rv' });
    this.rounds = (this.rounds ?? []).map((round) => DMatchRound.from(round));
    this.headTitles = (this.headTitles ?? []).map((head) => DMatchAgainstHead.from(head));
  }
}

/** One game of a round, or a table that has none. */
export class DMatchAgainst extends Aliased {
  gameId = '';
  type = GameKind.go;
  tableNum = 0;
  players: (DMatchAgainstPlayer | null)[] = [];
  result = '';
  winner = '';
  tag = 0;
  startTime = 0;
  /** 1 for a bye. */
  state = 0;
  forbid?: boolean;
  gn?: number;
  fmPlayerId?: string;

  protected override init(): void {
    this.alias({ gameId: 'id', type: 't', tableNum: 'tn', orderNumber: 'on', players: 'pp', result: 'rh' });
    this.alias({ resultType: 'rt', winner: 'rtl', tag: 'tg', status: 's', startTime: 'stt', rule: 'r' });
    this.alias({ rotationTitle: 'rot', rewardScore: 'as', bookId: 'bid' });
  }
}

/** A row of a ranking. Its fields have the short names, so here the long keys win. */
export class DMatchPlayer extends Aliased {
  p?: string;
  nickName?: string;
  ar?: string;
  pc?: number;
  /** JSON text of further columns. */
  c?: string;
  forbid?: boolean;

  protected override init(): void {
    this.alias({ p: 'playerId', ar: 'avatar', pc: 'place', o: 'orderNumber', c: 'content', i: 'isIrregularities' });
  }
}

/** A page of a ranking. */
export class DMatchRankMore extends Aliased {
  scoreList: DMatchPlayer[] = [];
  /** The player's own row. */
  mrank?: DMatchPlayer;
  rankTitles?: DMatchRankTitle[];
  timeVersion?: number;

  protected override init(): void {
    this.alias({ scoreList: 'rs', mrank: 'm' });
    this.map('rankTitles', ['rankTitle', 'rt']);
    this.scoreList = (this.scoreList ?? []).map((row) => DMatchPlayer.from(row));
    this.mrank &&= DMatchPlayer.from(this.mrank);
  }
}

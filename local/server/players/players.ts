/*
 * Creates, finds and changes players, and keeps every balance in step with its bill. Changes to a
 * stored player run through `update`, which lays the given fields over the record and stores the
 * whole again. `credit` and `debit` check the amount first and then meet in `changeBalance`, which
 * also writes to the ledger. Other services join in through the two hooks.
 */
import { GameKind, PLAYABLE_KINDS, type PlayableKind } from '#protocol/kinds.ts';
import type { BillCause } from '#protocol/replies/bills.ts';
import { type Context, Hook, Service } from '../context.ts';
import { refuse } from '../reply.ts';
import { avatarAddress } from './avatars.ts';
import { Ledger, PAY_TYPES } from './ledger.ts';
import { type Ban, type Currency, type Player, perGame, type Rating, type Skin } from './player.ts';
import { housePlayers } from './seed.ts';

/**
 * Leaves out both numbers by which a player is known, so callers cannot change them.
 */
export type PlayerFields = Partial<Omit<Player, 'playerId' | 'uid'>>;

/**
 * Numbering adds at least 1, so the first player is 100001 with the uid 6800001.
 */
const FIRST_PLAYER_ID = 100_000;
const FIRST_UID = 6_800_000;
const SHORT_OF: Record<Currency, string> = {
  goldCoin: '金币不足',
  goldIngot: '元宝不足',
  diamond: '钻石不足',
  feather: '羽毛不足',
};

/**
 * A function and not a constant, so each player gets objects of their own; `addScore` changes
 * ratings in place.
 */
const firstInAllGames = (): Pick<Player, 'ratings' | 'skins'> => ({
  ratings: perGame((kind) => ({ ability: kind === GameKind.go ? 700 : 0, position: 0 })),
  skins: perGame(() => ({ piectNum: 'style0', boardNum: 'style0' })),
});

/** Every player's record, wallet, ratings, skins and bans. */
export class Players extends Service {
  readonly created = new Hook<[player: Player]>();
  /** An account has ended: a subject drops what it holds on that person. */
  readonly deleted = new Hook<[playerId: string]>();
  private readonly ledger = this.ctx.service(Ledger);
  private readonly records = this.db.collection<Player>('players');

  constructor(ctx: Context) {
    // The collections are set up as soon as `super` returns, so the seeds below can use them.
    super(ctx);
    // Whoever was stored before a game was added begins in it at its first level.
    this.db.seed(`games:${PLAYABLE_KINDS.join()}`, () => {
      // The seed's name lists all the kinds, so adding a game makes a new name and the step runs
      // once more.
      for (const { playerId, ratings, skins } of this.records.all()) {
        const first = firstInAllGames();
        // The stored values come second and win, so only games that the record lacks get first
        // values.
        this.update(playerId, { ratings: { ...first.ratings, ...ratings }, skins: { ...first.skins, ...skins } });
      }
    });
    this.db.seed('players', () => {
      for (const fields of housePlayers(this.clock.now())) this.create(fields);
    });
  }

  create(fields: PlayerFields = {}): Player {
    // Counts every record, deleted accounts included. The numbers stay unique only as long as no
    // row is ever removed, which is why a deleted account leaves its record behind. With 100 rows
    // stored, the next player is 100101, with the uid 6800101 and a nickname ending in 0101.
    const number = this.db.count('SELECT COUNT(*) FROM players') + 1;
    const playerId = String(FIRST_PLAYER_ID + number);
    const player = this.records.put(playerId, {
      playerId,
      uid: String(FIRST_UID + number),
      nickName: `棋友${playerId.slice(-4)}`,
      avatar: avatarAddress(number),
      avatarBox: '',
      house: false,
      createAt: this.clock.now(),
      channel: 'MOBILE',
      mobile: '',
      existPasswd: 0,
      sex: '',
      birthday: '',
      province: '',
      city: '',
      authStatus: -1,
      name: '',
      idCard: '',
      goldCoin: 5000,
      goldIngot: 20,
      diamond: 10,
      feather: 0,
      allowFriend: 1,
      hide: 0,
      accessCombat: 0,
      accessLowPlayer: 0,
      screen: 0,
      hallBgm: 0,
      guideState: 0,
      noComment: 0,
      noPlay: 0,
      noMessage: 0,
      ...firstInAllGames(),
      ...fields,
    });
    // Fired after the record is stored, so listeners can already look the player up.
    this.created.fire(player);
    return player;
  }

  find(playerId: string): Player | undefined {
    return this.records.get(playerId);
  }

  /** Refuses the request when there is no such player. */
  get(playerId: string): Player {
    return this.find(playerId) ?? refuse('用户不存在');
  }

  findBy(field: 'uid' | 'mobile' | 'nickName', value: string): Player | undefined {
    // New players have an empty `mobile`, so a search for an empty text would find one of them; it
    // finds nobody instead.
    return value ? this.records.where(field, value)[0] : undefined;
  }

  /** Without the deleted accounts. */
  all(): Player[] {
    return this.records.all().filter(({ deleted }) => !deleted);
  }

  /** The invented players, always in the same order. */
  house(): Player[] {
    return this.records.where('house', true);
  }

  /**
   * Merges the top level only: whoever changes `ratings` or `skins` must pass the whole object, or
   * the other games are lost. Refuses an unknown player.
   */
  update(playerId: string, fields: PlayerFields): Player {
    return this.records.put(playerId, { ...this.get(playerId), ...fields });
  }

  credit(playerId: string, currency: Currency, amount: number, cause: BillCause): Player {
    return this.changeBalance(playerId, currency, wholeAmount(amount), cause);
  }

  /** Refuses, with `shortCode` if given, when the player has too little. */
  debit(playerId: string, currency: Currency, amount: number, cause: BillCause, shortCode?: number): Player {
    // A negative amount would turn a debit into a gain, so `wholeAmount` checks it here. Spending
    // exactly the whole balance is allowed and leaves 0.
    if (this.get(playerId)[currency] < wholeAmount(amount)) refuse(SHORT_OF[currency], shortCode);
    return this.changeBalance(playerId, currency, -amount, cause);
  }

  addScore(playerId: string, kind: PlayableKind, scale: keyof Rating, change: number): Player {
    const { ratings } = this.get(playerId);
    // This touches only the object in hand; the score counts once `update` has stored it.
    ratings[kind][scale] += change;
    return this.update(playerId, { ratings });
  }

  equip(playerId: string, kind: PlayableKind, skin: Partial<Skin>): Player {
    const { skins } = this.get(playerId);
    // A part that is not given keeps its value, so a new board leaves the pieces alone.
    skins[kind] = { ...skins[kind], ...skin };
    return this.update(playerId, { skins });
  }

  isBanned(playerId: string, ban: Ban): boolean {
    // The ban is over at the very moment it names, and 0 means none.
    return this.get(playerId)[ban] > this.clock.now();
  }

  private changeBalance(playerId: string, currency: Currency, count: number, cause: BillCause): Player {
    // The bill and the balance are stored together or not at all; otherwise they could drift
    // apart.
    return this.db.transaction(() => {
      const surplus = this.get(playerId)[currency] + count;
      // Taking 300 from 5000 writes a count of -300 and a surplus of 4700. A zero amount leaves no
      // bill.
      if (count) this.ledger.write(playerId, { ...cause, currency: PAY_TYPES[currency], count, surplus });
      return this.update(playerId, { [currency]: surplus });
    });
  }
}

/**
 * Refuses fractions, NaN, negative numbers and those too large to be exact. Zero passes.
 */
function wholeAmount(amount: number): number {
  return Number.isSafeInteger(amount) && amount >= 0 ? amount : refuse('数量不正确');
}

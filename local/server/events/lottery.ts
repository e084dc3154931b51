/*
 * Gives out spins against entries noted on the server or a share, turns a spin into a weighted
 * random prize, and keeps the winnings. A prize is credited at once, sent to an address the winner
 * adds later, or a voucher that opens a page. The spins record holds the balance and the reasons
 * already used, so asking again earns nothing; a draw takes one spin and adds the record that
 * `saveAddress` later completes.
 */
import { randomInt } from 'node:crypto';
import { LotteryPrizeType, type LotterySlot, SpinWay, type WonPrize } from '#protocol/replies/events.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { Service } from '../context.ts';
import { refuse } from '../reply.ts';
import { gridBoard, stones } from '../shop/games.ts';
import { captionOf, diamonds, gold, grant, kits, pictureOf, type Reward } from './prizes.ts';

export const VOUCHER_PAGE = '/local/lottery/openings.html';

const ACTIVITY_ID = 1;

interface Slot extends Pick<Reward, 'name' | 'look'> {
  type: LotteryPrizeType;
  /** Its share of the draws. */
  weight: number;
  /**
   * Set for credited prizes, which are granted during the draw; the others leave a record alone.
   */
  reward?: Reward;
  url?: string;
}

const { credited, delivered, voucher } = LotteryPrizeType;
const BOOK =
  '<rect x="26" y="12" width="70" height="96" rx="5" fill="#17585a"/><path d="M38 12v96M26 32h12M26 60h12M26 88h12" stroke="#f0d89f" stroke-width="2"/><rect x="68" y="22" width="18" height="52" fill="#fffdf8"/><path d="M77 30v36" stroke="#22302f" stroke-width="5" stroke-dasharray="8 6"/>';

const credit = (reward: Reward, weight: number): Slot => ({
  name: captionOf(reward),
  look: reward.look,
  type: credited,
  reward,
  weight,
});

/**
 * The position is the prize number, counted from 1, that clients get and records store, so a
 * change of order changes what a number means.
 */
const SLOTS: readonly Slot[] = [
  credit(gold(200), 30),
  {
    name: '实木棋盘',
    look: { drawing: gridBoard({ surface: '#efd29c', line: '#6b4420', frame: '#6b4420' }) },
    type: delivered,
    weight: 2,
  },
  credit(diamonds(10), 14),
  credit(kits(2), 16),
  credit(gold(1000), 12),
  { name: '云子一副', look: { drawing: stones({ dark: '#22302f', light: '#f4f1e6' }) }, type: delivered, weight: 2 },
  { name: '开局小册', look: { drawing: BOOK }, type: voucher, url: VOUCHER_PAGE, weight: 20 },
  credit(diamonds(50), 4),
];

/**
 * The weights add up to 100, so there are 100 tickets and a weight reads as a percentage: prize 1
 * has 30 tickets, prize 2 has 2.
 */
const TICKETS = SLOTS.flatMap(({ weight }, index) => Array.from({ length: weight }, () => index + 1));

interface Spins {
  left: number;
  /** The competitions entered. */
  entries: string[];
  /** What a spin was already given for. */
  granted: string[];
}

export type Delivery = Required<Pick<WonPrize, 'address' | 'addressee' | 'mobile'>>;

/** The wheel: one spin for each competition entered and one for the first share. */
export class Lottery extends Service {
  /** Picks the number of the prize. Tests replace it. */
  pick = (): number => TICKETS[randomInt(TICKETS.length)] ?? 1;
  private readonly spins = this.db.collection<Spins>('lottery_spins');
  private readonly won = this.db.collection<WonPrize & { playerId: string }>('lottery_prizes');

  slots(): LotterySlot[] {
    return SLOTS.map((slot, index) => ({
      activityId: ACTIVITY_ID,
      prizeNo: index + 1,
      prizeName: slot.name,
      picture: pictureOf(this.ctx, slot),
    }));
  }

  spinsOf(playerId: string): Spins {
    return this.spins.get(playerId) ?? { left: 0, entries: [], granted: [] };
  }

  /** For the competitions: only an entry noted here earns a spin. */
  noteEntry(playerId: string, competitionCode: string): void {
    const spins = this.spinsOf(playerId);
    this.spins.put(playerId, { ...spins, entries: [...spins.entries, competitionCode] });
  }

  /**
   * Returns the number of spins given, 0 or 1. A share must name this activity, a competition must
   * have been noted for the player. The reason joins way and code, so a competition coded `1` and
   * the share of activity 1 remain separate.
   */
  grantSpin(playerId: string, way: SpinWay, code: string): number {
    const spins = this.spinsOf(playerId);
    const earned = way === SpinWay.share ? code === String(ACTIVITY_ID) : spins.entries.includes(code);
    const reason = `${way}:${code}`;
    if (!earned || spins.granted.includes(reason)) return 0;
    this.spins.put(playerId, { ...spins, left: spins.left + 1, granted: [...spins.granted, reason] });
    return 1;
  }

  draw(playerId: string): WonPrize {
    const spins = this.spinsOf(playerId);
    if (spins.left < 1) refuse('抽奖次数不足');
    const prizeNo = this.pick();
    const slot = SLOTS[prizeNo - 1] ?? refuse('奖品不存在');
    const { name: prizeName, type, url, reward } = slot;
    const prize = { prizeId: prizeNo, prizeNo, prizeName, type, url, smallPicture: pictureOf(this.ctx, slot) };
    // Taking the spin, granting the reward and recording the win belong together: a failure must
    // not cost a spin without a prize, nor pay a prize and leave the spin.
    return this.db.transaction(() => {
      this.spins.put(playerId, { ...spins, left: spins.left - 1 });
      if (reward) grant(this.ctx, playerId, reward, DMallSignType.LOTTERY);
      // Name, type and picture are copied into the record, so it still describes the prize as
      // drawn if the slots change.
      return this.won.add((id) => ({ ...prize, id, playerId, createTime: this.clock.now() }));
    });
  }

  history(playerId: string): WonPrize[] {
    return this.won.where('playerId', playerId).reverse();
  }

  /**
   * The win records also hold the delivery address, name and phone number, which go with them.
   */
  forget(playerId: string): void {
    this.won.removeWhere('playerId', playerId);
  }

  saveAddress(playerId: string, id: number, delivery: Delivery): void {
    const prize = this.won.get(id);
    // A missing record has no player id and fails this same test, so the answer doesn't tell
    // whether the id belongs to someone else.
    if (prize?.playerId !== playerId) refuse('中奖记录不存在');
    if (prize.type !== delivered) refuse('该奖品无需邮寄');
    // Saving again replaces the earlier address.
    this.won.put(id, { ...prize, ...delivery });
  }
}

/*
 * Keeps one record per player, the last day signed and the position in a seven-prize cycle, and
 * derives from it both what is shown and what is paid next. `sign` relies on `stateOf` for the
 * check and the prize index, then stores the new position and grants the prize in one transaction.
 */
import type { DailyPrize, DailySignState } from '#protocol/replies/events.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { dayOf } from '../calendar.ts';
import { Service } from '../context.ts';
import { refuse } from '../reply.ts';
import { captionOf, diamonds, gold, grant, kits, pictureOf, type Reward } from './prizes.ts';

const CYCLE = [gold(100), gold(200), kits(1), gold(400), diamonds(5), gold(600), diamonds(30)];

/** One prize a day, seven to a cycle. A missed day loses nothing. */
export class DailySign extends Service {
  private readonly signs = this.db.collection<{ lastDay: number; signNumber: number }>('daily_signs');

  /**
   * After the seventh prize the stored number is 7: it shows as 7 that day and as 7 % 7 = 0 from
   * the next, so an unsigned state gives an index from 0 to 6.
   */
  stateOf(playerId: string): DailySignState {
    const { lastDay, signNumber = 0 } = this.signs.get(playerId) ?? {};
    const signed = lastDay === dayOf(this.clock.now());
    return {
      state: Number(signed),
      signNumber: signed ? signNumber : signNumber % CYCLE.length,
      stepSwitch: 1,
      luckDrawDTOS: CYCLE.map((reward, index) => this.prizeOf(reward, index + 1)),
    };
  }

  sign(playerId: string): DailyPrize {
    const { state, signNumber } = this.stateOf(playerId);
    const reward = (state === 0 && CYCLE[signNumber]) || refuse('今日已签到，明天再来吧');
    return this.db.transaction(() => {
      this.signs.put(playerId, { lastDay: dayOf(this.clock.now()), signNumber: signNumber + 1 });
      grant(this.ctx, playerId, reward, DMallSignType.SIGN_IN);
      return this.prizeOf(reward, signNumber + 1);
    });
  }

  private prizeOf(reward: Reward, day: number): DailyPrize {
    return { day, name: captionOf(reward), pictureUrl: pictureOf(this.ctx, reward) };
  }
}

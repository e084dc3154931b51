import { DUser } from '#core/user.ts';
import { painted } from '#engine/painted.ts';
import type { Screen } from '#ui/screen.ts';
import { LHttpAPI } from '../http/api.ts';

/** Shows what the server has changed about the player: whatever pays, is paid or wins something ends with this. */
export function reloadPlayer(): void {
  void painted().then(() => LHttpAPI.getPlayerDetail_API());
}

/** For a page that shows balances. They also change without the player, as an unpaid order gives back what it has taken. */
export function followBalances(page: Screen<unknown>): void {
  reloadPlayer();
  page.onReturn(reloadPlayer);
}

/** Reads the player again after a purchase whose answer is lost. `paid` if the balance has fallen by just its price. */
export async function readBalance(purse: 'goldCoin' | 'gem', price: number): Promise<{ ok: boolean; paid: boolean }> {
  const before = DUser[purse];
  const { ok } = await LHttpAPI.getPlayerDetail_API();
  return { ok, paid: ok && before - DUser[purse] === price };
}

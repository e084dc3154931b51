/*
 * Binds the wallet's HTTP paths to the Wallets service: the handlers take the player and the
 * parameters from the request, and the service does the reckoning and storing. Both history lists
 * go through one paging helper, and a typed payee is checked here before it is bound. When a
 * player is deleted, the hook on Players drops the wallet too.
 */
import type { WalletMyProfit } from '#protocol/replies/wallet.ts';
import { randomText } from '../cipher.ts';
import type { Context } from '../context.ts';
import type { Params } from '../params.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';
import { type AlipayAccount, Wallets } from './wallets.ts';

function pageOf<Entry extends WalletMyProfit>(entries: readonly Entry[], params: Params, cursor: string): Entry[] {
  // The cursor is the createAt of the last entry the client holds. The comparison is strict, so
  // that entry is not sent twice: of 30, 20, 10 a cursor of 20 leaves 10. Without a cursor,
  // infinity lets every entry through.
  const before = params.optionalInt(cursor) ?? Number.POSITIVE_INFINITY;
  return params.page(entries.filter(({ createAt }) => createAt < before));
}

function accountOf(params: Params): AlipayAccount {
  const typed = (name: string) => params.optionalText(name, 100)?.trim();
  const alipayLogonid = typed('alipayLogonid');
  // A logon id wins when both ids are given. The test is for empty text, not just missing text,
  // because blanks are trimmed to nothing.
  if (alipayLogonid) return { alipayLogonid, name: typed('name') || refuse('请输入收款人姓名') };
  return { alipayUserid: typed('alipayUserid') || refuse('请输入支付宝账户') };
}

export default function walletRoutes(routes: Routes, ctx: Context): void {
  const wallets = () => ctx.service(Wallets);
  ctx.service(Players).deleted.add((playerId) => wallets().forget(playerId));

  routes.get('api/player/bonusDetail', ({ player }) => wallets().detail(player.playerId));
  routes.get('api/player/transfer', ({ player }) => wallets().payOut(player));
  routes.get('api/player/myProfit', ({ player, params }) =>
    pageOf(wallets().of(player.playerId).earnings, params, 'createAt'),
  );
  routes.post('api/player/myCashLog', ({ player, params }) =>
    pageOf(wallets().of(player.playerId).withdrawals, params, 'older'),
  );
  routes.get('api/pay/ali/authInfo', () => `auth_type=AUTHACCOUNT&scope=kuaijie&target_id=${randomText(16)}`);
  routes.post('api/player/updateAlipay', ({ player, params }) => wallets().bind(player.playerId, accountOf(params)));
}

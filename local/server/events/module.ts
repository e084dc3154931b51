/*
 * Connects the daily sign-in, the activities and the lottery to their HTTP routes, and to two
 * signals from elsewhere: finished games feed the activity counts, and a deleted player's winnings
 * are removed. Handlers read and bound the parameters, take the player from the request, and leave
 * the rules to the services, whose refusals become the reply. The services are looked up when a
 * handler runs, not while the routes are being registered.
 */
import { DActivityType, SpinWay } from '#protocol/replies/events.ts';
import type { Context } from '../context.ts';
import { Games } from '../game/games.ts';
import { webPage } from '../lobby/content.ts';
import { Players } from '../players/players.ts';
import type { Routes } from '../router.ts';
import { Activities } from './activities.ts';
import { DailySign } from './daily-sign.ts';
import { Lottery, VOUCHER_PAGE } from './lottery.ts';

const CONTENT = 'api/activity/content';

const OPENINGS = [
  '象棋：先出车马，炮不轻发。中炮对屏风马是最值得先学的开局。',
  '围棋：金角银边草肚皮。先占角，再拆边，最后争中腹。',
  '国际象棋：控制中心，尽快出动马和象，及早王车易位。',
];

function serveActivities(routes: Routes, ctx: Context): void {
  const activities = () => ctx.service(Activities);

  ctx.service(Games).ended.add(({ players }) => {
    // Counted per player, as a game's outcome is; a void one earns nobody progress, while a loss
    // counts like a win.
    for (const { playerId, outcome } of players) if (outcome !== 'void') activities().countGame(playerId);
  });

  routes.get(`${CONTENT}/get/activity`, ({ params }) => ({
    activityId: activities().running(params.oneOf('type', [DActivityType.sign, DActivityType.exchange])),
  }));
  // Without `day` the current day is shown. The minimum of 1 matters for the ids: day 0 would
  // produce task ids 0 to 3, which overlap those of the cumulative tasks.
  routes.get(`${CONTENT}/day/task/data`, ({ player, params }) =>
    activities().day(player.playerId, params.int('activityId'), params.optionalInt('day', { min: 1 })),
  );
  routes.get(`${CONTENT}/sign/task/data`, ({ player, params }) =>
    activities().cumulative(player.playerId, params.int('activityId')),
  );
  routes.get(`${CONTENT}/wait/receive`, ({ player, params }) =>
    activities().waiting(player.playerId, params.int('activityId')),
  );
  routes.post(`${CONTENT}/receive/prize`, ({ player, params }) =>
    activities().claim(player.playerId, params.int('activityId'), params.int('taskId'), params.int('prizeId')),
  );

  // Each run has its own coin, which goes by the run's id.
  routes.get(`${CONTENT}/myExchangeCoin`, ({ player, params }) => {
    const activityId = params.int('activityId');
    return { exchangeCoinId: activityId, surplus: activities().coins(player.playerId, activityId) };
  });
  routes.get(`${CONTENT}/mall/list`, ({ player, params }) => ({
    list: params.page(activities().products(player.playerId, params.int('activityId'))),
  }));
  // The coin's id is the run's id, as in the balance reply above, so it can be passed on as the
  // activity.
  routes.post(`${CONTENT}/exchange/product`, ({ player, params }) =>
    activities().exchange(player.playerId, params.int('exchangeCoinId'), params.int('productId')),
  );
}

function serveLottery(routes: Routes, ctx: Context): void {
  const lottery = () => ctx.service(Lottery);
  ctx.service(Players).deleted.add((playerId) => lottery().forget(playerId));

  // The list shows names and pictures but not the weights.
  routes.get('api/lottery/prize/list', () => lottery().slots());
  routes.get('api/lottery/count', ({ player }) => lottery().spinsOf(player.playerId).left);
  // `code` is a competition's code or the shared activity's id, depending on `way`. It is text in
  // both cases and is compared as such.
  routes.get('api/lottery/getSpins', ({ player, params }) =>
    lottery().grantSpin(
      player.playerId,
      params.oneOf('way', [SpinWay.competition, SpinWay.share]),
      params.text('code', 64),
    ),
  );
  routes.get('api/lottery/luck_draw', ({ player }) => lottery().draw(player.playerId));
  routes.get('api/lottery/record', ({ player, params }) => ({
    list: params.page(lottery().history(player.playerId)),
  }));
  // The length limits apply here; the service stores the three fields as it gets them.
  routes.post('api/lottery/saveAddress', ({ player, params }) =>
    lottery().saveAddress(player.playerId, params.int('id'), {
      address: params.text('address', 200),
      addressee: params.text('addressee', 30),
      mobile: params.text('mobile', 20),
    }),
  );
  // Goes through the raw router because it answers with an HTML page instead of a data reply. The
  // path is the constant that the voucher prize carries as its url, so the two cannot drift apart.
  routes.raw.get(VOUCHER_PAGE, (c) => c.html(webPage('开局小册', OPENINGS)));
}

export default function eventRoutes(routes: Routes, ctx: Context): void {
  routes.get('api/sign/signInfo', ({ player }) => ctx.service(DailySign).stateOf(player.playerId));
  routes.get('api/sign/report', ({ player }) => ctx.service(DailySign).sign(player.playerId));
  serveActivities(routes, ctx);
  serveLottery(routes, ctx);
}

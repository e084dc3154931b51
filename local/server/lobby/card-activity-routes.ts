import type { Context } from '../context.ts';
import type { Params } from '../params.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';

const ACTIVITY_ID = '1';
const COLLECTING = 0;

const activityOf = (params: Params) => (params.text('activityId') === ACTIVITY_ID ? ACTIVITY_ID : refuse('活动不存在'));

/** The card activity is a web page of its own. The app only shares its invitations and takes them up. */
export function cardActivityRoutes(routes: Routes, ctx: Context): void {
  const inviters = () => ctx.db.collection<string>('card_activity_inviters');

  routes.get('api/activity/info', ({ params }) => ({ id: activityOf(params), as: COLLECTING }));
  routes.post('api/card/addMyInvitation', ({ player: { playerId }, params }) => {
    const key = `${activityOf(params)}:${playerId}`;
    const inviter = ctx.service(Players).get(params.text('fromPlayerId'));
    if (inviter.playerId === playerId) refuse('不能接受自己的邀请');
    if (inviters().get(key)) refuse('您已接受过邀请');
    inviters().put(key, inviter.playerId);
  });
}

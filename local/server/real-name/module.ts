/*
 * Connects the players' real-name requests, and two controls, to the RealNames service. The
 * parameters are read and normalised here and photos are looked up among the stored pictures; the
 * rules and the records belong to the service.
 */
import { CardType } from '#protocol/replies/profile.ts';
import type { Context } from '../context.ts';
import type { Params } from '../params.ts';
import { Pictures } from '../pictures/pictures.ts';
import { Players } from '../players/players.ts';
import type { Routes } from '../router.ts';
import { RealNames } from './real-names.ts';

export default function realNameRoutes(routes: Routes, ctx: Context): void {
  const realNames = () => ctx.service(RealNames);
  const photosOf = (params: Params, ...names: string[]) =>
    names.map((name) => ctx.service(Pictures).stored(params.text(name)));

  // Without this the review and the appeal would outlast the account.
  ctx.service(Players).deleted.add((playerId) => realNames().forget(playerId));

  routes.post('api/player/valid_id', ({ player, params }) => {
    const cardType = params.oneOf('ct', [CardType.mainland, CardType.other]);
    // Upper case makes a final x and X the same number, which the format check and the search for
    // duplicates rely on. Photos are asked for only with the other card type.
    const submission = {
      cardType,
      name: params.text('name', 40),
      idCard: params.text('id', 30).toUpperCase(),
      photos: cardType === CardType.other ? photosOf(params, 'cardFrontImg', 'cardReverseImg') : [],
    };
    const { name, idCard } = realNames().submit(player, submission, params.flag('urgent'));
    return { name, idCard };
  });

  routes.get('api/player/auth/info', ({ player, params }) => {
    // Hurrying shortens the wait but does not end it, so the info that follows can still show a
    // pending review.
    if (params.flag('urgent')) realNames().hurry(player.playerId);
    return realNames().infoOf(player);
  });

  routes.post('api/feedback/open/post', ({ player: { playerId }, params }) =>
    realNames().appeal({
      playerId,
      idCard: params.text('IDCard', 30),
      contact: params.text('contact', 100),
      photos: photosOf(params, 'pic1', 'pic2'),
    }),
  );

  routes.control(
    'review-real-name',
    (params) => void realNames().decide(params.text('playerId'), params.optionalText('remark')),
  );
  routes.control('refuse-identity', (params) => realNames().refuseNumber(params.text('idCard')));
}

/*
 * Connects the athlete register to the HTTP routes and to a control command that gives the
 * verdict. The forms are checked here field by field, and the register then decides whether the
 * player may apply or change his level. Deleting a player also clears his registration and
 * applications.
 */
import { ATHLETE_GRADES, DocumentKind } from '#protocol/athletes.ts';
import { GameKind } from '#protocol/kinds.ts';
import { legacyUnescape } from '#protocol/legacy-escape.ts';
import { SmsCodes } from '../accounts/sms.ts';
import type { Context } from '../context.ts';
import type { Params } from '../params.ts';
import { Pictures } from '../pictures/pictures.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';
import { Athletes } from './athletes.ts';

/** Only sudoku has a ladder to apply for. */
const kindOf = (params: Params) => params.oneOf('type', [GameKind.sudoku]);

function identityOf(params: Params) {
  const identity = {
    name: params.text('name', 40),
    phone: params.text('phone', 20),
    status: params.oneOf('status', [DocumentKind.mainland, DocumentKind.other]),
    idCard: params.text('idCard', 30),
    nationality: params.text('nationality', 40),
    location: params.text('location', 60),
  };
  // Sex and date of birth are asked for only here, since a mainland number contains both.
  if (identity.status === DocumentKind.other)
    return { ...identity, gender: params.oneOf('gender', [1, 2]), birth: params.text('birth', 10) };
  // Seventeen digits and then a digit or an X of either case, so 17 digits alone are refused.
  return /^\d{17}[\dX]$/i.test(identity.idCard) ? identity : refuse('身份证号不正确');
}

export default function athleteRoutes(routes: Routes, ctx: Context): void {
  const athletes = ctx.service(Athletes);
  ctx.service(Players).deleted.add((playerId) => athletes.forget(playerId));

  /** Every level but the lowest needs its certificate. */
  function claimOf(params: Params, min: number) {
    // Levels are indexes into the grades, hence the length less one. A first application may ask
    // for level 0, a change for 1 at the lowest.
    const level = params.int('level', { min, max: ATHLETE_GRADES.length - 1 });
    return { level, url: level > 0 ? ctx.service(Pictures).stored(legacyUnescape(params.text('url'))) : undefined };
  }

  routes.post('api/sportsman/find', ({ player, params }) => athletes.find(player.playerId, params.kind('type')));
  routes.get('api/sportsman/idcard', ({ player: { name, idCard } }) => ({ name, idCard }));
  routes.post('api/sportsman/apply', ({ player, params }) => {
    const kind = kindOf(params);
    const particulars = { ...identityOf(params), ...claimOf(params, 0) };
    // After the form's own faults, which then do not use the code up.
    ctx.service(SmsCodes).verify(particulars.phone, params.text('phoneCode'));
    athletes.apply(player.playerId, kind, particulars);
  });
  routes.post('api/sportsman/edit', ({ player, params }) =>
    athletes.changeLevel(player.playerId, kindOf(params), claimOf(params, 1)),
  );
  // An application for another game could not be decided here, but kindOf lets none be filed.
  routes.control('review-athlete', (params) =>
    athletes.decide(params.text('playerId'), GameKind.sudoku, params.optionalText('reason')),
  );
}

/*
 * Keeps the personal details that a player gives for an exam, and serves the routes that read
 * them, save them and list organisations. A save takes the game from `examGame` and the details
 * from `readExaminee`, which refuses an organisation that isn't listed, and then replaces the
 * record of that player and game.
 */
import { type ExamGame, OTHER_ORGANISATION, SELECT_TYPE } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { Examinee } from '#protocol/replies/exams.ts';
import { type Context, Service } from '../context.ts';
import type { Params } from '../params.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';
import { isListed, organisations } from './organisations.ts';

export const examGame = (params: Params): ExamGame =>
  params.oneOf('type', [GameKind.gobang, GameKind.checkers, GameKind.sudoku]);

/** One record for each player and game. */
export class Examinees extends Service {
  /**
   * The key joins player and game, so `playerId` is stored beside the details as well: `forget`
   * needs it to find the records of all games.
   */
  private readonly records = this.db.collection<{ playerId: string; examinee: Examinee }>('examinees');

  find(playerId: string, game: ExamGame): Examinee | undefined {
    return this.records.get(`${playerId}:${game}`)?.examinee;
  }

  /**
   * For callers that can't go on without the details. `find` is for those that can, and gives
   * undefined.
   */
  get(playerId: string, game: ExamGame): Examinee {
    return this.find(playerId, game) ?? refuse('请先填写考生信息');
  }

  save(playerId: string, game: ExamGame, examinee: Examinee): void {
    this.records.put(`${playerId}:${game}`, { playerId, examinee });
  }

  forget(playerId: string): void {
    this.records.removeWhere('playerId', playerId);
  }
}

function organisationId(params: Params, name: string, type: SELECT_TYPE): Examinee['orgId'] {
  // This value is text and stands in no list, so it has to be caught before the parameter is read
  // as a number.
  if (params.text(name) === OTHER_ORGANISATION) return OTHER_ORGANISATION;
  // `type` picks the list: `orgId` is looked up among schools and `trainOrgId` among mechanisms.
  return isListed(type, params.int(name)) ? params.int(name) : refuse('所选机构不存在');
}

function readExaminee(params: Params): Examinee {
  return {
    name: params.text('name', 20),
    mobile: params.text('mobile', 20),
    idCard: params.text('idCard', 30),
    province: params.text('province', 30),
    city: params.text('city', 30),
    area: params.optionalText('area', 30) ?? '',
    orgId: organisationId(params, 'orgId', SELECT_TYPE.SCHOOL),
    orgName: params.optionalText('orgName', 50),
    trainOrgId: organisationId(params, 'trainOrgId', SELECT_TYPE.MECHANISM),
    trainOrgName: params.optionalText('trainOrgName', 50),
  };
}

export function examineeRoutes(routes: Routes, ctx: Context): void {
  const examinees = () => ctx.service(Examinees);
  // Ties the details to the account: when a player is deleted, the records go too.
  ctx.service(Players).deleted.add((playerId) => examinees().forget(playerId));

  // A player without a record gets null as a normal reply, not a refusal.
  routes.post('api/org/user/info', ({ player, params }) => examinees().find(player.playerId, examGame(params)) ?? null);
  routes.post('api/org/user/save', ({ player, params }) =>
    examinees().save(player.playerId, examGame(params), readExaminee(params)),
  );
  routes.post('api/org/user/org/list', ({ params }) => {
    const type = params.oneOf('type', [SELECT_TYPE.SCHOOL, SELECT_TYPE.MECHANISM]);
    return { list: organisations(type, params.optionalText('orgName', 50)?.trim() ?? '') };
  });
}

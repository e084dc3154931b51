import { legacyUnescape } from '#protocol/legacy-escape.ts';
import { Service } from '../context.ts';
import type { Params } from '../params.ts';
import { Pictures } from '../pictures/pictures.ts';
import { refuse } from '../reply.ts';

const MAX_PHOTOS = 3;

type LevelApplication = Record<'mobile' | 'playerAccount' | 'level' | 'realName', string> & { photos: string[] };

/** Each player's latest request to start at a higher level. The answer comes in the assessment system, not in the app. */
export class LevelApplications extends Service {
  readonly records = this.db.collection<LevelApplication>('level_applications');

  submit(playerId: string, params: Params): void {
    const addresses = params.list('url');
    if (addresses.length > MAX_PHOTOS) refuse('最多上传3张图片');
    this.records.put(playerId, {
      mobile: params.text('mobile', 100),
      playerAccount: params.text('playerAccount', 100),
      level: params.text('level', 100),
      realName: params.text('realName', 100),
      photos: addresses.map((address) => this.ctx.service(Pictures).stored(legacyUnescape(address))),
    });
  }
}

import { DCache } from '#core/storage/cache.ts';
import { isRecord } from '#core/util/objects.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';

/** The online match that a board belongs to. Nothing is kept until it has an id. */
export interface MatchRef {
  readonly gameId?: Id;
}

/** One record a match on this device, so that a restarted screen can rebuild the board. */
function matchStore(prefix: string) {
  return {
    save(match: MatchRef | undefined, record: object): void {
      if (match?.gameId) DCache.setLocalDataByJson(prefix + match.gameId, record);
    },

    load(match: MatchRef | undefined): Record<string, unknown> | undefined {
      const record = match?.gameId && DCache.getLocalDataByJson(prefix + match.gameId);
      return isRecord(record) ? record : undefined;
    },
  };
}

export const noteStore = matchStore('sudoku_note_');
export const moveStore = matchStore('sudoku_match_');

import { DCache } from '#core/storage/cache.ts';
import type { Owner } from '#engine/owner.ts';
import { type JsonObject, parseJsonObject } from '#protocol/envelope.ts';
import { levelCode } from '#protocol/level-code.ts';
import type { DEndgameGame } from '#protocol/replies/levels.ts';

/** Any other `countDown` marks a level that was left running. */
const FRESH_SECONDS = 600;

/** The device's one record of a game's unfinished level. */
export class LevelProgress {
  constructor(
    readonly key: string,
    /** The code of the level that a record is of. */
    private readonly codeOf: (record: JsonObject) => string,
  ) {}

  write(record: JsonObject): void {
    DCache.setNativeDataByString(this.key, JSON.stringify(record));
  }

  /** Hands on the record of a running level, if there is one. Another level's is dropped. */
  read(owner: Owner, level: DEndgameGame, use: (record: JsonObject | undefined) => void): void {
    if (level.countDown === FRESH_SECONDS) {
      use(undefined);
      return;
    }
    void owner.own(DCache.readNativeData(this.key)).then((text) => {
      const record = parseJsonObject(text);
      const isOwn = record && this.codeOf(record) === levelCode(level.bigPointCode, level.smallPointCode);
      if (text && !isOwn) DCache.setNativeDataByString(this.key, '');
      use(isOwn ? record : undefined);
    });
  }
}

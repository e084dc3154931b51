/*
 * Fetches the recording of a finished game and turns it into frames that a replay can deliver.
 * `getRecord` looks in the cache first, and otherwise downloads, decodes and pairs each message
 * with its local operation. Failures come back as values, told apart by `ok`.
 */
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import type { HttpFailure } from '#net/http/result.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { HttpCode } from '#protocol/http.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { svrToLocalOp } from '#protocol/operations.ts';
import { decodeRecording } from '#protocol/recording.ts';

export interface RecordFrame {
  op: ReturnType<typeof svrToLocalOp>;
  msg: DGameResp;
}

export interface Recording {
  ok: true;
  /** Never empty. */
  frames: readonly RecordFrame[];
  operations: readonly unknown[];
}

/**
 * For a reply that succeeded but holds no messages. Being a failure, it is shown and not cached,
 * so the next call downloads again.
 */
const UNREADABLE: HttpFailure = { ok: false, code: HttpCode.unreachable, msg: '该对局没有可回放的录像' };

/** Downloads the recorded messages of finished games, and keeps them until the player logs out. */
export class CRecordMgr {
  private readonly cache = new Map<string, Recording>();

  /** A failure has been shown to the player. */
  async getRecord(kind: GameKind, gameId: string): Promise<Recording | HttpFailure> {
    const key = `${kind}:${gameId}`;
    const record = this.cache.get(key) ?? (await this.download(gameId));
    if (record.ok) this.cache.set(key, record);
    else tellFailure(record);
    return record;
  }

  clear(): void {
    this.cache.clear();
  }

  private async download(gameId: string): Promise<Recording | HttpFailure> {
    const reply = await LHttpAPI.getGameRecord(gameId);
    if (!reply.ok) return reply;
    // A missing record is decoded as an empty one, and the check of the length keeps `frames` from
    // being empty.
    const messages = decodeRecording(reply.data?.record ?? '');
    if (!messages?.length) return UNREADABLE;
    // The server's number holds both game and operation: 81007 becomes game 8 and operation 1007.
    const frames = messages.map((msg) => ({ op: svrToLocalOp(msg.op), msg }));
    return { ok: true, frames, operations: reply.data?.operations ?? [] };
  }
}

export const RecordMgr = new CRecordMgr();

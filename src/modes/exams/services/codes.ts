import { settlingEach } from '#net/http/failure.ts';
import type { HttpResult } from '#net/http/result.ts';
import type { CodeRow, Listed } from '#protocol/replies/exams.ts';

const normal = (code: string) => code.trim().toUpperCase();

/** Takes activation codes. One whose answer was lost is looked for among the player's latest. */
export function exchangingCodes<Reply>(
  exchange: (code: string) => Promise<HttpResult<Reply>>,
  list: (page: number, size: number) => Promise<HttpResult<Listed<CodeRow>>>,
) {
  return settlingEach(exchange, {
    readAgain: async (code) => {
      const codes = await list(1, 20);
      const isTaken = codes.ok && codes.data?.list?.some(({ cipher }) => normal(cipher) === normal(code));
      return isTaken ? { ok: true, answer: undefined } : codes;
    },
  });
}

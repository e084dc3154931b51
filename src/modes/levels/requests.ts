import { LHttpAPI } from '#net/http/api.ts';
import { isRefusal, telling } from '#net/http/failure.ts';
import { type HttpResult, success } from '#net/http/result.ts';
import type { GameKind, PassType } from '#protocol/kinds.ts';
import { levelOfCode, wholeLevel } from '#protocol/level-code.ts';
import type { DEndgameCheckPointPassPoint } from '#protocol/replies/levels.ts';

export const DEndGameHealth = {
  reqEndGameHealth: (kind: GameKind) => telling(LHttpAPI.reqEndGameHealth(kind)),
};

/** Reported through `handIn`, which tells of a refusal. */
export const DEndGameInfo = {
  reqCheckPointPassPoint: (code: string, kind: GameKind, passType: PassType, answer?: string, failed?: boolean) =>
    LHttpAPI.reqCheckPointPassPoint(code, kind, passType, answer, failed),
};

interface LevelReport {
  code: string;
  kind: GameKind;
  passType: PassType;
  /** None where the client alone judges. */
  answer?: string;
  isPass: boolean;
}

/**
 * For `handIn`. What is sent again may have arrived already. A failure costs a life, so it is looked for first; a pass is
 * looked for once the server refuses it.
 */
export async function reportLevel(
  { code, kind, passType, answer, isPass }: LevelReport,
  isRepeat: boolean,
): Promise<HttpResult<DEndgameCheckPointPassPoint | null>> {
  if (isRepeat && !isPass) {
    const running = await LHttpAPI.reqRushGameInfo(kind);
    if (!running.ok) return running;
    if (running.data !== code) return success(null);
  }
  const reply = await DEndGameInfo.reqCheckPointPassPoint(code, kind, passType, answer, !isPass);
  if (!isRepeat || !isPass || !isRefusal(reply)) return reply;
  const levels = await LHttpAPI.reqCheckPointSamllList(code.charAt(0), kind, passType);
  if (!levels.ok) return reply;
  // Whoever has passed the whole chapter stands on none.
  const nextPoint = wholeLevel(levels.data.currentPoint);
  return !nextPoint || nextPoint > levelOfCode(code) ? success({ nextPoint: String(nextPoint) }) : reply;
}

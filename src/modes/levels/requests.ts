import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import type { GameKind, PassType } from '#protocol/kinds.ts';

export const DEndGameHealth = {
  reqEndGameHealth: (kind: GameKind) => telling(LHttpAPI.reqEndGameHealth(kind)),
};

/** Reported through `handIn`, which tells of a refusal. */
export const DEndGameInfo = {
  reqCheckPointPassPoint: (code: string, kind: GameKind, passType: PassType, answer?: string, failed?: boolean) =>
    LHttpAPI.reqCheckPointPassPoint(code, kind, passType, answer, failed),
};

import { Logger } from '#core/log/log.ts';
import { FNative } from '#core/native/native.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { GameKind } from '#protocol/kinds.ts';

const CHALLENGE_RESULT = 4;
const MATCHING_STARTED = { eventType: 260001, matchInfo: { matchType: 6 } };

function newChallengeId(): string {
  const digits = String(Math.floor(Math.random() * 1e8)).padStart(8, '0');
  return `${digits}${Date.now()}`;
}

/** Reports to the platform that partner editions are built for. The fields come with that platform's first message. */
export class CVekuData {
  matchId?: Id;
  versionCode?: Id;
  /** 1 when the app should open straight into the hall of `typesCard`. */
  quickBattle?: number;
  typesCard?: GameKind;

  /** `points` is 1 for a win, -1 for a loss and 0 for a draw. */
  reportVeKuData(points: number, gameId?: Id): void {
    const { matchId } = this;
    const result = JSON.stringify({ matchId, points, gameId, killNum: 0, length: 0, liveTime: 0 });
    const challenge = JSON.stringify({
      matchType: CHALLENGE_RESULT,
      matchId,
      points,
      uniqueChallengeId: newChallengeId(),
    });
    Logger.info('CVeKu', result, challenge);
    FNative.sendVekuMessgae(result, challenge);
  }

  sendMatch6(): void {
    FNative.sendVekuOtherMessage(JSON.stringify(MATCHING_STARTED));
  }

  testData(text: string): void {
    FNative.sendVekuTest(text);
  }
}

export const CVeKu = new CVekuData();

/*
 * Makes a player certified in one game for a test, by the service's own steps: an application with
 * filler papers, then a review without a reason, which lets it pass.
 */
import type { GameKind } from '#protocol/kinds.ts';
import { CertifiedRole } from '#protocol/replies/certification.ts';
import { Certifications } from '../../certification/certifications.ts';
import type { Harness } from '../../testing/harness.ts';

export function certify(server: Harness, playerId: string, kind: GameKind.cchess | GameKind.chess): void {
  const certifications = server.service(Certifications);
  const papers = { certificatePic: '', idCard: '', mobile: '' };
  certifications.apply(playerId, kind, { ...papers, authType: CertifiedRole.athlete, name: '青山', rank: '一级棋士' });
  certifications.review(playerId, kind);
}

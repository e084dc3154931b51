/*
 * Sends a certification application in two steps: the picture is uploaded first, and the address
 * it gets goes into the application request. submitApplication gives `apply` to submitWithPhotos
 * as the step after the upload, so a failed upload ends the matter before the form is sent.
 */
import { arrivedIf, settlingEach, type ToldResult } from '#net/http/failure.ts';
import { showIdentityRefusal } from '#net/session/real-name.ts';
import { submitWithPhotos } from '#net/upload/upload-photo.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { legacyEscape } from '#protocol/legacy-escape.ts';
import { AuditStatus, type CertifiedRole } from '#protocol/replies/certification.ts';
import { DChessAuth, DUploadChessAuth } from './requests.ts';

export interface Application {
  authType: CertifiedRole;
  name: string;
  mobile: string;
  idCard: string;
  rank: string;
}

const apply = settlingEach(
  (kind: GameKind, { authType, idCard, mobile, name, rank }: Application, address: string) =>
    DUploadChessAuth.reqUploadChessAuth(authType, legacyEscape(address), idCard, mobile, name, rank, kind),
  {
    refused: showIdentityRefusal,
    // Reads the audit back and takes the status in review as the sign that the application
    // arrived. A null audit does not count.
    readAgain: async (kind) =>
      arrivedIf(await DChessAuth.getChessAuth(kind), (audit) => audit?.status === AuditStatus.inReview),
  },
);

/** Uploads the certificate, and applies only when it has an address. Tells of a failure. */
export function submitApplication(kind: GameKind, form: Application, picture: string): Promise<ToldResult> {
  // One photo goes in, so only the first address is taken.
  return submitWithPhotos([{ b64Data: picture }], ([address = '']) => apply(kind, form, address));
}

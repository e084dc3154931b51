import type { HttpResult } from '#net/http/result.ts';
import { submitWithPhotos } from '#net/upload/upload-photo.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { legacyEscape } from '#protocol/legacy-escape.ts';
import type { CertifiedRole } from '#protocol/replies/certification.ts';
import { DUploadChessAuth } from './requests.ts';

export interface Application {
  authType: CertifiedRole;
  name: string;
  mobile: string;
  idCard: string;
  rank: string;
}

/** Uploads the certificate, and applies only when it has an address. */
export function submitApplication(kind: GameKind, form: Application, picture: string): Promise<HttpResult> {
  const { authType, idCard, mobile, name, rank } = form;
  return submitWithPhotos([{ b64Data: picture }], ([address = '']) =>
    DUploadChessAuth.reqUploadChessAuth(authType, legacyEscape(address), idCard, mobile, name, rank, kind),
  );
}

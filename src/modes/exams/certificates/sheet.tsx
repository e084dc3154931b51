import { textWidth } from '#core/text/text.ts';
import { dateFormat } from '#core/time/time.ts';
import type { DExamineCertificateInfo } from '#protocol/replies/exams.ts';
import { QrCode } from '#ui/art/qr-code.tsx';
import { Picture } from '#ui/kit/picture.tsx';
import css from './certificates.module.css';

interface SheetProps {
  info: Omit<DExamineCertificateInfo, 'rank'>;
  level: string;
  /** How far right of the centre line the template leaves room for the level. */
  levelOffset: number;
}

/** The line above the rule takes ten signs at full size. */
const sizeOfName = (name = '') => Math.min(46, 1000 / textWidth(name));

/** A finished picture alone, or else the template with the holder's data and a QR code laid over it. */
export function CertificateSheet({ info, level, levelOffset }: SheetProps) {
  const { pic, template, playerName, certificateId, idCard, ownTime, url } = info;
  return (
    <div class={css.sheet} data-name="box_certificate">
      <Picture name="img_certificate" class={css.picture} src={pic || template} alt="证书" fit="contain" />
      {!pic && (
        <>
          <b class={css.holder} style={{ fontSize: `${sizeOfName(playerName)}px` }} data-name="label_name">
            {playerName}
          </b>
          <b class={css.level} style={{ marginLeft: `${levelOffset}px` }} data-name="label_level">
            {level}
          </b>
          <div class={css.details}>
            <span data-name="label_number">{certificateId}</span>
            <span data-name="label_id">{idCard}</span>
            <span data-name="label_time">{ownTime && dateFormat(ownTime, 'yyyy-MM-dd')}</span>
          </div>
          <span class={css.code} data-name="qrCode">
            <QrCode text={url ?? ''} label="证书二维码" size={148} ecc="Q" />
          </span>
        </>
      )}
    </div>
  );
}

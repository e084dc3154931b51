/*
 * Fetches a graded rank's certificate, shows it as a page and saves it as a picture. The reply
 * must arrive before the screen opens, because the page draws straight from that data. Saving
 * works on the drawn sheet element: on mobile it goes through the native album, elsewhere it
 * becomes a download.
 */
import { Download } from 'lucide-preact';
import { createRef } from 'preact';
import { capture } from '#core/native/capture.ts';
import { FNative } from '#core/native/native.ts';
import { SAVED } from '#core/native/values.ts';
import { CertificateSheet } from '#modes/exams/certificates/sheet.tsx';
import type { GradedCertificate } from '#protocol/replies/sudoku-exams.ts';
import { Button } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { downloadAs } from '#ui/save-picture.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from '../exams.module.css';
import { DSudoExamineCertificate } from '../requests.ts';

const RANK_OFFSET = 124;

/** `beforeShowing` may close the sudoku group, which the certificate then joins. */
export async function viewCertificate(from: Screen<unknown>, rank: number, beforeShowing?: () => void): Promise<void> {
  const reply = await from.own(DSudoExamineCertificate.reqSudokuExamineCertificate(rank));
  // A failed or empty reply stops here, before `beforeShowing`, so the caller's screens are still
  // as they were.
  if (!reply.ok || !reply.data) return;
  beforeShowing?.();
  uicenter.show('Certificate', UILayer.sceneTop, { data: reply.data, group: uiCreateGroup.sudoku });
}

/** A graded rank's certificate. The server has no picture of a composed one, so the app draws it to save it. */
export class UICertificate extends Screen<GradedCertificate> {
  private readonly sheet = createRef<HTMLDivElement>();

  /**
   * Does nothing while the sheet is not mounted, since the ref is then null.
   */
  private async save(): Promise<void> {
    const sheet = this.sheet.current;
    if (sheet) await (FNative.isMobile ? this.saveToAlbum(sheet) : this.download(sheet));
  }

  /**
   * Three native callbacks are wrapped as promises and chained: the capture gives a path, the path
   * gives base64, the base64 is saved. An empty result skips the later calls and goes on to the
   * comparison, so the player gets a message either way.
   */
  private async saveToAlbum(sheet: HTMLElement): Promise<void> {
    const { offsetWidth, offsetHeight } = sheet;
    const path = await this.own(
      new Promise((done) => FNative.captureSprite(sheet, offsetWidth, offsetHeight, 0, 0, done)),
    );
    const base64 = path && (await this.own(new Promise((done) => FNative.imgTransBase64(String(path), done))));
    const answer = base64 && (await this.busy(new Promise((done) => FNative.savePhotoBase64(String(base64), done))));
    uicenter.createWaitBox(answer === SAVED ? '下载成功!' : '下载失败!');
  }

  private async download(sheet: HTMLElement): Promise<void> {
    const { playerName = '', rank = '' } = this.data;
    const frame = { width: sheet.offsetWidth, height: sheet.offsetHeight, x: 0, y: 0 };
    // A drawing that fails becomes undefined, which leads to the failure message instead of a
    // rejected promise.
    const picture = await this.own(capture(sheet, frame).catch(() => undefined));
    if (picture) downloadAs(picture, `${playerName}${rank}${Date.now()}`);
    else uicenter.createWaitBox('下载失败!');
  }

  render() {
    const { data } = this;
    // Offered only when the data has no `pic`; otherwise the page has no footer.
    const save = !data.pic && (
      <Button name="btn_save" icon={Download} block onTap={() => this.oneAtATime(() => this.save())}>
        保存证书
      </Button>
    );
    return (
      <Page title="段位证书" tone="teal" footer={save} bodyClass={css.middle}>
        <div ref={this.sheet}>
          <CertificateSheet info={data} level={String(data.rank ?? '')} levelOffset={RANK_OFFSET} />
        </div>
      </Page>
    );
  }
}

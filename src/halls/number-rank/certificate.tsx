/*
 * Shows a certificate's picture in full and offers to save it. The same address serves both the
 * picture and the download, so what is saved is what is shown.
 */
import { Download } from 'lucide-preact';
import { FNative } from '#core/native/native.ts';
import { Button } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Picture } from '#ui/kit/picture.tsx';
import { savePicture } from '#ui/save-picture.ts';
import { Screen } from '#ui/screen.ts';
import css from './number-rank.module.css';

/** Its data is the address of the certificate's picture. */
export class UINumberRankCertificate extends Screen<string> {
  render() {
    // On iOS this is false and the page gets no footer, hence no download button; elsewhere a tap
    // saves the picture with this screen as its owner.
    const footer = !FNative.isIos && (
      <Button name="btn_download" icon={Download} onTap={() => savePicture(this, this.data)}>
        下载证书
      </Button>
    );
    return (
      <Page title="我的证书" tone="teal" footer={footer}>
        <Picture name="img_certificate" class={css.certificate} src={this.data} alt="活动证书" fit="contain" />
      </Page>
    );
  }
}

import { Download } from 'lucide-preact';
import { FNative } from '#core/native/native.ts';
import { SAVED } from '#core/native/values.ts';
import { Button } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { isPictureAddress, Picture } from '#ui/kit/picture.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './number-rank.module.css';

function download(address: string): void {
  if (!isPictureAddress(address)) return;
  // A drawing under a photograph's name would not open.
  const name = `cer_${Date.now()}.${address.endsWith('.svg') ? 'svg' : 'jpg'}`;
  const link = Object.assign(document.createElement('a'), { href: address, download: name, hidden: true });
  document.body.append(link);
  link.click();
  link.remove();
}

/** Its data is the address of the certificate's picture. */
export class UINumberRankCertificate extends Screen<string> {
  private async saveToGallery(): Promise<void> {
    const answer = await this.busy(new Promise((done) => FNative.savePhotoToGallery(this.data, done)));
    uicenter.createWaitBox(answer === SAVED ? '保存图片成功，请到相册查看!' : '保存图片失败，请检查相册权限设置!');
  }

  render() {
    const save = () => (FNative.isMobile ? this.saveToGallery() : download(this.data));
    const footer = !FNative.isIos && (
      <Button name="btn_download" icon={Download} onTap={save}>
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

import { DownloadScreen } from '#ui/download-screen.tsx';

const OWN_ICON = 'common/icon_pl.png';

export interface DownloadData {
  /** The app's own icon, or that of its Chinese chess sister app. */
  icon: string;
  content: string;
}

export class UIDownloadProgress extends DownloadScreen<DownloadData> {
  protected get download() {
    return { mark: this.data.icon === OWN_ICON ? '枰' : '象', text: this.data.content };
  }

  /** The new package must not start on the old one's cached resources. */
  protected override onDownloaded(): void {
    globalThis.nativeRuntime?.resourceIds?.set('netassetsid', '');
  }
}

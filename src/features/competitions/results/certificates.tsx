/*
 * Shows the certificates of one competition as a paged grid with a search by name, and opens a
 * certificate in a dialog from which its picture can be saved. The text being typed is held apart
 * from the name last searched, and only the latter goes into requests. Tapping an item passes the
 * picture's address on as the data of the dialog.
 */
import { Download } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import type { Certificate } from '#protocol/replies/competitions.ts';
import { Button, Tap } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Picture } from '#ui/kit/picture.tsx';
import { UILayer } from '#ui/layers.ts';
import { savePicture } from '#ui/save-picture.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { DMatchCertificate } from '../api.ts';
import { SearchBar } from '../search-bar.tsx';
import css from './results.module.css';

function CompetitionCertificateItem({ cert, certName }: Certificate) {
  // The same address serves as the thumbnail's source here and as the whole data of the dialog.
  const open = () => uicenter.show('CompetitionCertificateDownload', UILayer.sceneTop, { data: cert });
  return (
    <Tap name="item_certificate" class={css.certificate} onTap={open}>
      <Picture class={css.paper} src={cert} fit="contain" />
      <Text name="label_name" center clip>
        {certName}
      </Text>
    </Tap>
  );
}

/** Its data is the competition's code. */
export class UICompetitionCertificate extends Screen<string> {
  @observable private typed = '';
  /** Empty while all are listed. */
  @observable private searched = '';
  /**
   * Each page is requested with the name last searched, so editing the input while scrolling does
   * not mix the results of two names in one list.
   */
  private readonly list = new AdaptionList(this, {
    load: (page) => DMatchCertificate.reqMatchCertificate(this.searched, page, this.data),
    rows: (page) => page?.list,
  });

  override onLoadCompleted(): void {
    // Each load starts with the full list, since an empty name means no filter.
    this.show('');
  }

  /**
   * Sets the input and the filter together, and does so before the reload, whose request reads the
   * filter. The reset button passes an empty string, which clears both and lists everything again.
   */
  private show(name: string): void {
    this.typed = name;
    this.searched = name;
    this.list.reload();
  }

  /**
   * An empty input only brings up a hint and leaves the list as it is; the way back to the full
   * list is the reset button, which is drawn while a filter is set.
   */
  private search(): void {
    if (this.typed) this.show(this.typed);
    else uicenter.createWaitBox('请输入证书名称');
  }

  render() {
    const header = (
      <SearchBar
        label="证书名称"
        value={this.typed}
        onInput={(text) => (this.typed = text)}
        onSearch={() => this.search()}
      >
        {this.searched && (
          <Button name="btn_refresh" variant="secondary" small onTap={() => this.show('')}>
            重置
          </Button>
        )}
      </SearchBar>
    );
    // The text for an empty list depends on the filter, so a search without results reads
    // differently from a competition without certificates.
    return (
      <Page title="获奖证书" bare header={header}>
        <PagedList
          list={this.list}
          name="panel_data"
          columns={2}
          empty={this.searched ? '暂无搜索内容~' : '暂无相关证书~'}
        >
          {(certificate) => <CompetitionCertificateItem {...certificate} />}
        </PagedList>
      </Page>
    );
  }
}

/** Its data is the address of the certificate's picture. */
export class UICompetitionCertificateDownload extends Screen<string> {
  render() {
    const download = (
      <Button name="btn_download" icon={Download} onTap={() => savePicture(this, this.data)}>
        下载
      </Button>
    );
    return (
      <Dialog title="获奖证书" wide closeName="btn_back" onClose={() => this.close()} actions={download}>
        <Picture name="img_certificate" class={css.paper} src={this.data} alt="获奖证书" fit="contain" />
      </Dialog>
    );
  }
}

/*
 * Takes an application to start the online assessment at a higher level, with photos of an offline
 * certificate. The screen has two views switched by `done`: the form, and a notice once the
 * application is sent. Submitting checks the texts, uploads the photos and then sends the
 * application with their addresses. `onLoadCompleted` returns a reused screen to an empty form.
 */
import { Check } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import { submitWithPhotos } from '#net/upload/upload-photo.ts';
import { legacyEscape } from '#protocol/legacy-escape.ts';
import { Button } from '#ui/kit/button.tsx';
import { Card, Column, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Outcome } from '#ui/widgets/outcome.tsx';
import { PhotoRow } from '#ui/widgets/photo-tiles.tsx';
import { sizeHint, UIAddPhoto } from '#ui/widgets/photos.ts';
import css from './cards.module.css';
import { CARD_SERVICE_ACCOUNT, CARD_SERVICE_PHONE } from './settings.ts';
import { TextsForm } from './texts-form.tsx';

const NOTE =
  '*在线考核系统由25级开始考试，不可跳级；\n若您已有线下等级需要跳级考试，请先下载在线考核系统，完成账号注册后在本页面提交等级审核，审核通过后将可跳级考试。';

/** The holder of an offline certificate asks to start the assessment at a higher level. */
export class UICardSupplementaryInformation extends QuietScreen {
  override readonly screenMode = 'none';
  @observable private done = false;
  private readonly form = new TextsForm({ name: '', mobile: '', account: '', level: '' });
  /**
   * The limit of three is also written in the caption in `renderForm`; change both together.
   */
  private readonly photos = new UIAddPhoto(3);

  override onLoadCompleted(): void {
    this.done = false;
    this.form.reset();
    this.photos.reset();
  }

  private async submit(): Promise<void> {
    // Covers the four texts; the photos are not part of this check.
    const isFilled = this.form.isFilled([
      ['mobile', '请输入联系方式'],
      ['account', '请输入考核系统账号'],
      ['level', '请输入现有等级'],
      ['name', '请输入姓名'],
    ]);
    if (!isFilled) return;
    const { name, mobile, account, level } = this.form.texts;
    // The callback runs with the addresses of the uploaded photos, so the application is sent
    // after the upload.
    const request = submitWithPhotos(this.photos.getDatas(), (addresses) =>
      telling(LHttpAPI.reqLevelApply(mobile, account, addresses.map(legacyEscape).join(','), level, name)),
    );
    // After a failure `done` stays false, and the texts and photos remain for another try.
    if (!(await this.busy(request)).ok) return;
    this.done = true;
    // Frees the form of its photos once sent; the texts stay until the next opening, unseen behind
    // the notice.
    this.photos.reset();
    uicenter.createWaitBox('提交成功');
  }

  private renderForm() {
    const { form } = this;
    return (
      <>
        <Card class={css.form}>
          {form.field('name', { name: 'input_name', label: '姓名：', placeholder: '请输入姓名' })}
          {form.field('mobile', { name: 'input_phone', label: '联系方式：', placeholder: '请输入联系方式' })}
          {form.field('account', {
            name: 'input_account',
            label: '在线考核\n系统账号：',
            placeholder: '请输入考核系统账号',
          })}
          {form.field('level', { name: 'input_level', label: '现有等级：', placeholder: '请输入现有等级' })}
          <Column class={css.part}>
            现有等级证书（最多3张）:
            <PhotoRow of={this.photos} name="box_photos" />
            <Text size="s" tone="soft">
              请上传清晰完整的证书照片{sizeHint()}
            </Text>
          </Column>
        </Card>
        <p class={css.note}>{NOTE}</p>
      </>
    );
  }

  render() {
    // The footer follows `done` as the body does, so a sent application cannot be submitted again
    // from the notice.
    const footer = this.done ? (
      <Button name="btn_return" onTap={() => this.close()}>
        返回
      </Button>
    ) : (
      <Button name="btn_submit" onTap={() => this.oneAtATime(() => this.submit())}>
        提交
      </Button>
    );
    // The notice gives the service account, and the phone line only when a number is set.
    return (
      <Page title="证书审核" backName="btn_close" footer={footer}>
        {this.done ? (
          <Outcome name="box_done" icon={Check} title="提交成功，请耐心等待审核">
            {CARD_SERVICE_PHONE && <Text tone="soft">咨询电话：{CARD_SERVICE_PHONE}</Text>}
            <Text tone="soft">客服账号：{CARD_SERVICE_ACCOUNT}</Text>
          </Outcome>
        ) : (
          this.renderForm()
        )}
      </Page>
    );
  }
}

/*
 * Collects a partner application with one certificate photo, sends it, and shows where an
 * application stands. The form checks its fields, compares the status kept on the device with "in
 * review", and uploads only if they differ. A successful upload updates that stored status and is
 * announced on stageBus before the result screen opens. The result screen draws the status passed
 * to it as data, and for a rejected application it offers the way back to the form.
 */
import { FileCheck, Hourglass, X } from 'lucide-preact';
import { stageBus, UI_EVENT } from '#core/events.ts';
import { DCache } from '#core/storage/cache.ts';
import { FRegex } from '#core/text/validate.ts';
import { observable } from '#engine/observable.ts';
import { SEEN_PARTNER_STATUS } from '#net/session/accounts.ts';
import { submitWithPhotos } from '#net/upload/upload-photo.ts';
import type { PromotionStatus } from '#protocol/replies/lobby.ts';
import { ApplicationStatus } from '#protocol/replies/partners.ts';
import { Button } from '#ui/kit/button.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Card, Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Outcome } from '#ui/widgets/outcome.tsx';
import { PhotoTile } from '#ui/widgets/photo-tiles.tsx';
import { sizeHint, UIAddPhotoItem } from '#ui/widgets/photos.ts';
import css from './partner.module.css';
import { DUploadPromotionAuth } from './requests.ts';

/**
 * One value serves the stored text, the event and the result screen, so the three cannot disagree
 * about the new status.
 */
const IN_REVIEW: PromotionStatus = { status: ApplicationStatus.inReview };

export class UIPromotion extends Screen {
  @observable private fullName = '';
  @observable private mobile = '';
  /**
   * Kept for the life of the screen and reset instead of replaced, because PhotoTile is handed
   * this same object.
   */
  private readonly certificate = new UIAddPhotoItem();

  override onLoadCompleted(): void {
    this.fullName = this.mobile = '';
    this.certificate.reset();
  }

  /**
   * Checks run in the order of the form, and the first failure shows its message and ends the
   * attempt. An empty number is tested before its format, so it gets the request to enter one and
   * not the complaint about a wrong number.
   */
  private async submit(): Promise<void> {
    // Name, number and photo are read before the first await, so what was checked is also what is
    // sent.
    const { fullName, mobile } = this;
    const photo = this.certificate.photoData;
    if (!fullName) return uicenter.createWaitBox('请输入姓名');
    if (!mobile) return uicenter.createWaitBox('请输入手机号');
    if (!FRegex.verifyPhoneRegex(mobile)) return uicenter.createWaitBox('手机号码不正确');
    if (!photo) return uicenter.createWaitBox('请上传教学相关资质证书');

    // The device keeps the status as text, so the number is turned into a string once, for both
    // the comparison and the later write.
    const waiting = String(IN_REVIEW.status);
    if ((await this.busy(DCache.readNativeData(SEEN_PARTNER_STATUS))) !== waiting) {
      // The photo goes up first, and its address is then passed on with the number and the name.
      // One photo is sent, so only the first address is read.
      const request = submitWithPhotos([photo], ([address = '']) =>
        DUploadPromotionAuth.reqUploadPromotionAuth(address, mobile, fullName),
      );
      if (!(await this.busy(request)).ok) return;
      // Written only after a successful reply. After a failure the stored status is unchanged, and
      // the next tap sends the application again.
      DCache.setNativeDataByString(SEEN_PARTNER_STATUS, waiting);
      stageBus.event(UI_EVENT.REFRESH_PROMOTION_STATUS, IN_REVIEW);
    }
    // Reached after a fresh upload and also when the device already held "in review", in which
    // case nothing was sent.
    uicenter.show('UIPromotionResult', UILayer.sceneTop, { data: IN_REVIEW });
  }

  render() {
    const submit = (
      <Button name="btn_submit" onTap={() => this.oneAtATime(() => this.submit())}>
        提交认证
      </Button>
    );
    return (
      <Page title="认证成为澄思合伙人" footer={submit}>
        <div class={css.invitation}>
          <strong>以棋会友 携手同行</strong>
          分享海报推广学习卡，每售出一张都有奖励
        </div>
        <Card>
          <Field
            name="input_name"
            label="姓名"
            placeholder="请输入姓名"
            captioned
            value={this.fullName}
            onInput={(text) => (this.fullName = text)}
          />
          <Field
            name="input_phone"
            label="手机号"
            placeholder="请输入手机号"
            type="tel"
            captioned
            value={this.mobile}
            onInput={(text) => (this.mobile = text)}
          />
        </Card>
        <Card title="教学相关资质证书">
          <Line justify="center">
            <PhotoTile of={this.certificate} name="box_photo" width={630} height={320} label="上传证书照片" />
          </Line>
          <Text size="s" tone="soft">
            教师资格证、教练员证或裁判员证均可{sizeHint()}
          </Text>
        </Card>
      </Page>
    );
  }
}

export class UIPromotionResult extends Screen<PromotionStatus> {
  /**
   * Closes the result before opening the form, so that the two do not stack up in sceneTop.
   */
  private applyAgain(): void {
    this.close();
    uicenter.show('UIPromotion', UILayer.sceneTop);
  }

  private renderStatus() {
    const { status, des } = this.data;
    if (status === ApplicationStatus.inReview) {
      return (
        <Outcome icon={Hourglass} tone="gold" title="审核中">
          <Text tone="soft">资料已收到，请耐心等待</Text>
        </Outcome>
      );
    }
    // Every status other than in review and rejected ends here with a neutral "submitted" message,
    // so a new status value needs its own branch above this line to read differently.
    if (status !== ApplicationStatus.rejected) return <Outcome icon={FileCheck} title="资料已提交" />;
    return (
      <Outcome icon={X} tone="cinnabar" title="审核未通过">
        {des && (
          <Text name="label_reason" tone="cinnabar">
            原因：{des}
          </Text>
        )}
        <Text tone="soft">请核对资料后重新提交</Text>
      </Outcome>
    );
  }

  render() {
    const footer = (
      <>
        {this.data.status === ApplicationStatus.rejected && (
          <Button name="btn_again" variant="secondary" onTap={() => this.applyAgain()}>
            重新申请
          </Button>
        )}
        <Button name="btn_confirm" onTap={() => this.close()}>
          确定
        </Button>
      </>
    );
    return (
      <Page title="合伙人认证状态" onBack={false} footer={footer}>
        {this.renderStatus()}
      </Page>
    );
  }
}

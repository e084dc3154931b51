/*
 * Shows a player either the verdict on a certification or the form to apply for one. The status
 * given by the opener is looked up in VERDICTS: a hit gives the result page, and anything else
 * gives the form. The form's text lives in `form` and its picture in `photo`, and submit checks
 * both before it sends them. Success is announced by REFRESH_CHESS_AUTH, on which a hall reads the
 * certification again, and then the screen closes.
 */
import { BadgeCheck, CircleX, Hourglass } from 'lucide-preact';
import { stageBus, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { type AuditState, AuditStatus, CertifiedRole } from '#protocol/replies/certification.ts';
import { Button } from '#ui/kit/button.tsx';
import { DropDown } from '#ui/kit/choice.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Card, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { PhotoTile } from '#ui/widgets/photo-tiles.tsx';
import { UIAddPhotoItem } from '#ui/widgets/photos.ts';
import { type Application, submitApplication } from './application.ts';
import css from './chess-auth.module.css';

export interface ChessAuthData extends AuditState {
  gameType: GameKind;
}

const ROLES = [
  { value: CertifiedRole.coach, name: 'btn_coach', label: '教练员' },
  { value: CertifiedRole.referee, name: 'btn_referee', label: '裁判' },
  { value: CertifiedRole.athlete, name: 'btn_athletes', label: '运动员' },
];

/**
 * The order serves twice, for the fields on the page and for the checks in submit. With both name
 * and mobile empty, the player is asked for the name.
 */
const INPUTS = [
  { key: 'name', name: 'input_realname', label: '真实姓名', maxLength: 20, missing: '请输入姓名' },
  { key: 'mobile', name: 'input_phone', label: '手机号码', maxLength: 11, missing: '请输入手机号', type: 'tel' },
  { key: 'idCard', name: 'input_id_num', label: '身份证号', maxLength: 18, missing: '请输入身份证号' },
  { key: 'rank', name: 'input_rank', label: '当前段位', maxLength: 20, missing: '请当前段位' },
] as const;

/**
 * A status without an entry here leads to the form, so a new status needs one to get a result
 * page.
 */
const VERDICTS = new Map([
  [AuditStatus.inReview, { Icon: Hourglass, text: '审核中', look: css.inReview }],
  [AuditStatus.passed, { Icon: BadgeCheck, text: '通过', look: css.passed }],
  [AuditStatus.refused, { Icon: CircleX, text: '不通过', look: css.refused }],
]);

/**
 * Each reset assigns this same object, so it must not be changed in place. The inputs spread the
 * form into a new object for that reason.
 */
const BLANK: Application = { authType: CertifiedRole.coach, name: '', mobile: '', idCard: '', rank: '' };

export class UIChessAuth extends Screen<ChessAuthData> {
  /** The result on show; without one the form is. */
  @observable private status: AuditStatus | undefined;
  @observable private form = BLANK;
  private readonly photo = new UIAddPhotoItem();

  /**
   * The status is copied out of the data so that the retry button can clear it while `data` keeps
   * the verdict and its reason.
   */
  override onLoadCompleted({ status }: ChessAuthData): void {
    this.status = status;
    this.emptyForm();
  }

  /**
   * The typed ID number and the chosen photo do not outlive the showing.
   */
  override onDisable(): void {
    this.emptyForm();
  }

  override onBackPress(): void {
    const { status, remind } = this.data;
    // A verdict with remind 0 has not been marked as seen, so the hall is told to read it again.
    // The test uses the status in `data`, so a tap on retry before leaving does not change the
    // outcome.
    if (status && remind === 0) stageBus.event(UI_EVENT.REFRESH_CHESS_AUTH);
    this.close();
  }

  private emptyForm(): void {
    this.form = BLANK;
    // The photo is kept outside `form` and needs its own reset.
    this.photo.reset();
  }

  /**
   * Stops at the first gap with its message, fields before photo, so nothing is sent until the
   * form is complete.
   */
  private async submit(): Promise<void> {
    const empty = INPUTS.find(({ key }) => !this.form[key]);
    if (empty) return uicenter.createWaitBox(empty.missing);
    const picture = this.photo.photoData?.b64Data;
    if (!picture) return uicenter.createWaitBox('请上传证书');

    const reply = await this.busy(submitApplication(this.data.gameType, this.form, picture));
    // The failure has been told by now. The screen stays open with its contents, and the player
    // can try again.
    if (!reply.ok) return;
    stageBus.event(UI_EVENT.REFRESH_CHESS_AUTH);
    this.close();
  }

  /**
   * `missing` is taken out of the spread because it is the message for submit, not a property of
   * the field.
   */
  private renderForm() {
    return (
      <>
        <Card name="box_auth" title="认证身份">
          <DropDown
            name="box_card_type"
            label="认证身份"
            options={ROLES}
            value={this.form.authType}
            onChange={(authType) => (this.form = { ...this.form, authType })}
          />
          <div>
            {INPUTS.map(({ key, missing: _, ...field }) => (
              <Field
                key={key}
                {...field}
                captioned
                placeholder="请输入"
                value={this.form[key]}
                onInput={(text) => (this.form = { ...this.form, [key]: text })}
              />
            ))}
          </div>
        </Card>
        <Card title="证书照片">
          <PhotoTile name="box_img_certificate" of={this.photo} width={400} height={260} label="上传证书" />
          <Text size="s" tone="soft">
            请上传清晰的等级或资格证书，图片不超过500KB。
          </Text>
        </Card>
      </>
    );
  }

  render() {
    const leave = () => this.onBackPress();
    const bar = { title: '棋手认证', backName: 'btn_pass', onBack: leave };
    // False without a status and undefined for one that VERDICTS lacks; both lead to the form.
    const verdict = this.status !== undefined && VERDICTS.get(this.status);
    if (!verdict) {
      const commit = (
        <Button name="btn_commit" onTap={() => this.oneAtATime(() => this.submit())}>
          提交
        </Button>
      );
      return (
        <Page {...bar} footer={commit}>
          {this.renderForm()}
        </Page>
      );
    }

    // Only a refusal offers another try and gives the reason. The retry button clears the observed
    // status, which turns this page into the form without opening a new screen.
    const refused = this.status === AuditStatus.refused;
    const answers = (
      <>
        {refused && (
          <Button name="btn_auth" onTap={() => (this.status = undefined)}>
            重新认证
          </Button>
        )}
        <Button name="btn_back" variant="secondary" onTap={leave}>
          返回
        </Button>
      </>
    );
    return (
      <Page {...bar} footer={answers}>
        <Card name="box_status" class={css.verdict}>
          <verdict.Icon class={verdict.look} size={180} strokeWidth={1.4} aria-hidden />
          <Text name="label_status" size="xl" bold>
            {verdict.text}
          </Text>
          {refused && (
            <Text name="label_status_fail" tone="soft" center>
              {this.data.reason}
            </Text>
          )}
        </Card>
      </Page>
    );
  }
}

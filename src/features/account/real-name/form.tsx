/*
 * Collects the data for real-name authentication and submits them. `submit` checks the inputs,
 * adds photos if the card type needs them and calls `verify`; on success it empties the form,
 * opens the result and sends REFRESH_STATUS on `stageBus`. Skipping and the result's callback both
 * go through `leave`, which runs the opener's `callBack`.
 */
import { CircleHelp } from 'lucide-preact';
import { DApp } from '#core/config/build.ts';
import { MATCH_EVENT, stageBus } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { arrivedIf, settling } from '#net/http/failure.ts';
import { LoginMgr } from '#net/session/login.ts';
import { showIdentityRefusal } from '#net/session/real-name.ts';
import { submitWithPhotos } from '#net/upload/upload-photo.ts';
import { AuthStatus, CardType } from '#protocol/replies/profile.ts';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { DropDown } from '#ui/kit/choice.tsx';
import { Question } from '#ui/kit/dialog.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Card, Column, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Agreement, AgreementTick, PageLink } from '#ui/widgets/agreement.tsx';
import { CardNumberField, CardPhotoBox, CardPhotos } from './identity-card.tsx';

export interface AuthData {
  /** Asks for a quick review, as a competition is waiting. */
  isUrgent?: boolean;
  source?: string;
  /** Runs when the player leaves, with or without a submission. */
  callBack?: () => unknown;
}

const CARD_TYPES = [
  { value: CardType.mainland, label: '大陆居民身份证', name: 'btn_normal' },
  { value: CardType.other, label: '非大陆居民身份证', name: 'btn_other' },
];

/** The form is open to these only. */
const MAY_SUBMIT = new Set([AuthStatus.NONE, AuthStatus.REJUCT]);

const HELP =
  '按照国家有关规定，网络棋类平台的用户需要实名认证。报名赛事、领取奖金时也会用到它。\n您的证件信息只用于核验身份，不会向其他棋友展示。';

export class UIAuth extends Screen<AuthData | undefined> {
  @observable private realName = '';
  @observable private idNumber = '';
  /**
   * Decides more than the value sent: the number field depends on it, and `other` makes the photos
   * visible and required.
   */
  @observable private cardType = CardType.mainland;
  @observable private helpOpen = false;
  private readonly photos = new CardPhotos();
  private readonly privacy = new Agreement('请阅读并且同意隐私政策');
  /**
   * Refusals go to `showIdentityRefusal`, which is why `submit` returns without a notice of its
   * own when the reply is not ok.
   */
  private readonly verify = settling(LHttpAPI.validId_API, {
    refused: showIdentityRefusal,
    // Tells from the player's details whether a submission arrived: a status outside `MAY_SUBMIT`
    // means that it did. An absent status is read as NONE and so counts as not arrived.
    readAgain: async () =>
      arrivedIf(
        await LHttpAPI.getPlayerDetail_API(),
        ({ authStatus = AuthStatus.NONE }) => !MAY_SUBMIT.has(authStatus),
      ),
  });

  override onLoadCompleted(): void {
    this.helpOpen = false;
    this.emptyForm();
  }

  /**
   * Back closes the help if it is open. Otherwise it logs the player out, without going through
   * `leave`, so `callBack` is not run from here.
   */
  override onBackPress(): void {
    if (this.helpOpen) this.helpOpen = false;
    else LoginMgr.exitLogin();
  }

  /**
   * Runs on load and again after a successful submission, so that no personal data stay in the
   * fields behind the result.
   */
  private emptyForm(): void {
    this.realName = '';
    this.idNumber = '';
    this.cardType = CardType.mainland;
    this.photos.reset();
  }

  private leave(): void {
    // `callBack` is optional, so `closeAfter` may receive undefined here.
    this.closeAfter(this.data?.callBack);
  }

  private async submit(): Promise<void> {
    const { cardType, photos } = this;
    // The trimmed copies are both tested and sent, so a name of spaces counts as missing; the
    // fields keep what was typed.
    const [name, idNumber] = [this.realName.trim(), this.idNumber.trim()];
    if (!name) return uicenter.createWaitBox('请输入姓名');
    if (!idNumber) return uicenter.createWaitBox('请输入身份证号');
    // The text for a missing consent was given to `Agreement`, so nothing is shown here.
    if (!this.privacy.check()) return;
    // Photos chosen before a change back to the mainland card are neither tested nor uploaded: the
    // list passed on is then empty.
    const needsPhotos = cardType === CardType.other;
    if (needsPhotos && photos.fault) return uicenter.createWaitBox(photos.fault);

    const urgent = this.data?.isUrgent ? 1 : 0;
    const reply = await this.busy(
      submitWithPhotos(needsPhotos ? photos.both : [], ([front, back]) =>
        this.verify(cardType, idNumber, name, front, back, urgent),
      ),
    );
    if (!reply.ok) return;
    // A reply without an amount keeps the present one. An amount of 0 is taken over, because `??`
    // passes over only null and undefined.
    DUser.goldCoin = reply.data?.goldCoin ?? DUser.goldCoin;
    this.emptyForm();
    // This page stays open beneath the result, which receives `leave` as its callback; the
    // opener's `callBack` thus waits until the player is done there.
    uicenter.show('AuthResult', UILayer.sceneTop, { data: { callBack: () => this.leave() } });
    stageBus.event(MATCH_EVENT.REFRESH_STATUS);
  }

  render() {
    const help = (
      <IconButton
        name="label_question"
        icon={CircleHelp}
        label="为什么要实名认证"
        onTap={() => (this.helpOpen = true)}
      />
    );
    // Does the same as the button for later at the bottom: the player leaves without submitting,
    // and the opener's `callBack` still runs.
    const skip = (
      <Button name="btn_pass" variant="link" onTap={() => this.leave()}>
        跳过
      </Button>
    );
    return (
      <>
        <Page title="实名认证" leading={help} actions={skip}>
          <Card title="请填写本人的真实信息">
            <DropDown
              name="box_card_type"
              label="证件类型"
              options={CARD_TYPES}
              value={this.cardType}
              onChange={(type) => (this.cardType = type)}
            />
            <Column gap={0}>
              <Field
                name="input_realname"
                label="真实姓名"
                captioned
                placeholder="请输入姓名"
                value={this.realName}
                onInput={(text) => (this.realName = text)}
              />
              <CardNumberField
                cardType={this.cardType}
                value={this.idNumber}
                onInput={(text) => (this.idNumber = text)}
              />
            </Column>
            <Text size="s" tone="soft">
              证件信息只用于核验身份，不会公开
            </Text>
          </Card>
          {this.cardType === CardType.other && <CardPhotoBox of={this.photos} />}
          <Column name="box_bottom" gap={8}>
            <AgreementTick of={this.privacy} name="check_private" caption="我已阅读并同意">
              <PageLink name="label_rule1" url={DApp.urlPrivacypolicy}>
                隐私政策
              </PageLink>
            </AgreementTick>
            <Button name="btn_commit" block onTap={() => this.oneAtATime(() => this.submit())}>
              提交认证
            </Button>
            <Button name="label_later" variant="link" block onTap={() => this.leave()}>
              以后再说
            </Button>
          </Column>
        </Page>
        {this.helpOpen && (
          <Question
            title="为什么要实名认证"
            agree={{ name: 'btn_close_question', text: '知道了', onTap: () => (this.helpOpen = false) }}
          >
            {HELP}
          </Question>
        )}
      </>
    );
  }
}

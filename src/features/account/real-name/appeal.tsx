/*
 * Sends a request for a check by hand, made of a contact, a card number and the photos of both
 * card sides. `submit` stops at the first missing input; otherwise `submitWithPhotos` supplies the
 * two photo values for the request. Success sets `sent`, which puts a result in place of the form.
 */
import { Send } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import { submitWithPhotos } from '#net/upload/upload-photo.ts';
import { CardType } from '#protocol/replies/profile.ts';
import { Button } from '#ui/kit/button.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Card, Column, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Outcome } from '#ui/widgets/outcome.tsx';
import { CardNumberField, CardPhotoBox, CardPhotos } from './identity-card.tsx';

export class UIAuthFeedBack extends Screen {
  @observable private contact = '';
  @observable private idNumber = '';
  @observable private sent = false;
  private readonly photos = new CardPhotos();

  override onLoadCompleted(): void {
    this.contact = '';
    this.idNumber = '';
    // Without this, a screen shown again after a submission would open on the result instead of
    // the form.
    this.sent = false;
    this.photos.reset();
  }

  private async submit(): Promise<void> {
    const { idNumber, photos } = this;
    // Trimmed before the test, so that a contact of spaces counts as missing.
    const contact = this.contact.trim();
    if (!contact) return uicenter.createWaitBox('请输入联系方式');
    if (!idNumber) return uicenter.createWaitBox('请输入身份证号');
    // `fault` is itself the text to show, and is falsy when the photos are in order.
    if (photos.fault) return uicenter.createWaitBox(photos.fault);
    // The front comes before the back, here and in the request; an absent value is sent as empty
    // text.
    const reply = await this.busy(
      submitWithPhotos(photos.both, ([front = '', back = '']) =>
        telling(LHttpAPI.validIdFeedBack(idNumber, contact, front, back)),
      ),
    );
    // After a failure the form stays with its contents, ready for another try.
    this.sent = reply.ok;
  }

  private renderForm() {
    return (
      <>
        <Card title="申请人工核验">
          <Column gap={0}>
            <Field
              name="input_contact"
              label="联系方式"
              captioned
              placeholder="手机号或邮箱"
              value={this.contact}
              onInput={(text) => (this.contact = text)}
            />
            <CardNumberField
              cardType={CardType.mainland}
              value={this.idNumber}
              onInput={(text) => (this.idNumber = text)}
            />
          </Column>
        </Card>
        <CardPhotoBox of={this.photos} />
        <Button name="btn_commit" block onTap={() => this.oneAtATime(() => this.submit())}>
          提交
        </Button>
      </>
    );
  }

  /**
   * `onBack` is off, so the button at the bottom is the way out offered both before and after
   * sending.
   */
  render() {
    return (
      <Page title="反馈" onBack={false}>
        {this.sent ? (
          <Outcome name="box_result" icon={Send} title="反馈已提交">
            <Text tone="soft">客服核验后会尽快与您联系</Text>
          </Outcome>
        ) : (
          this.renderForm()
        )}
        <Button name="btn_pass" variant="secondary" block onTap={() => this.close()}>
          返回
        </Button>
      </Page>
    );
  }
}

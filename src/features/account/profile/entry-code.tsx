/*
 * Binds a phone number and an entry code to the player with one request. Both texts are kept and
 * sent as typed, and are emptied on each load. The outcome appears as a notice, and the page stays
 * open either way, so that the player can correct a field and submit again.
 */
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { isMissing } from '#net/http/failure.ts';
import { Button } from '#ui/kit/button.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Card, Column, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';

export class UIJLCommitCode extends Screen {
  @observable private phone = '';
  @observable private eventCode = '';

  override onLoadCompleted(): void {
    this.phone = '';
    this.eventCode = '';
  }

  private async submit(): Promise<void> {
    const reply = await this.busy(LHttpAPI.bindJl(this.phone, this.eventCode));
    // A failure takes the first text it finds: `msg` of a result that `isMissing` accepts, then
    // `msg` of the reply inside it, then the fixed 提交失败. An empty `msg` is passed over too,
    // because `||` treats it as absent.
    uicenter.createWaitBox(reply.ok ? '提交成功' : (isMissing(reply) && reply.msg) || reply.reply?.msg || '提交失败');
  }

  render() {
    return (
      <Page title="霁鹭参赛码">
        <Card>
          <Column gap={0}>
            <Field
              name="input_phone"
              label="手机号"
              captioned
              placeholder="报名时填写的手机号"
              type="tel"
              value={this.phone}
              onInput={(text) => (this.phone = text)}
            />
            <Field
              name="input_code"
              label="参赛码"
              captioned
              placeholder="请输入参赛码"
              value={this.eventCode}
              onInput={(text) => (this.eventCode = text)}
            />
          </Column>
          <Text size="s" tone="soft">
            参赛码可在霁鹭赛事平台的报名记录中找到
          </Text>
        </Card>
        <Button name="btn_commit" block onTap={() => this.submit()}>
          提交
        </Button>
      </Page>
    );
  }
}

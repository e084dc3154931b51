/*
 * Lets the player delete the account after a forced reading time. Opening starts a countdown and
 * fetches the agreement; the button unlocks when the count reaches zero. A tap then passes through
 * the agreement tick and a confirmation box before `deleteAccount` sends the request and logs out.
 */
import { appTime, Countdown } from '#core/time/timer.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { PlayerMgr } from '#net/session/accounts.ts';
import { LoginMgr } from '#net/session/login.ts';
import { Button } from '#ui/kit/button.tsx';
import { Card, Column, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Agreement, AgreementTick } from '#ui/widgets/agreement.tsx';
import css from './security.module.css';

const READING_SECONDS = 15;
/** Its place among the About entries. */
const AGREEMENT_ENTRY = 4;

export class UILogout extends Screen {
  private readonly reading = new Countdown(this, appTime, 1000);
  @observable private content = '';
  private readonly terms = new Agreement('请勾选同意账号注销协议！');

  override onLoadCompleted(): void {
    // The count begins to fall only after its first second.
    this.reading.start(READING_SECONDS + 1);
    void this.loadAgreement();
  }

  private async loadAgreement(): Promise<void> {
    const reply = await this.own(LHttpAPI.getAboutPL());
    // A missing entry gives an empty text without a message; a failed request is told and leaves
    // the text as it was.
    if (reply.ok) this.content = reply.data?.[AGREEMENT_ENTRY]?.content ?? '';
    else tellFailure(reply);
  }

  private onLogoutClick(): void {
    // Nothing is asked until the agreement is ticked.
    if (!this.terms.check()) return;
    const question = {
      title: '账号注销',
      tip: '确定注销账号，\n注销后将无法找回！',
      okTxt: '确定',
      cancelTxt: '取消',
      okCall: () => this.deleteAccount(),
    };
    uicenter.show('UISystemMessage', UILayer.sceneTop, { data: question });
  }

  private async deleteAccount(): Promise<void> {
    const reply = await this.busy(LHttpAPI.logout());
    // On failure the player stays logged in and the local record is kept.
    if (!reply.ok) return tellFailure(reply);
    uicenter.createWaitBox('注销成功!');
    // Comes before `exitLogin`, while `DUser.uid` is still that of the deleted account.
    PlayerMgr.removePlayerLocalCache(DUser.uid);
    LoginMgr.exitLogin();
  }

  render() {
    // The count starts at 16, so the cap shows 15 for both 16 and 15 and the extra second stays
    // hidden. At 0 the button is enabled and its prefix goes.
    const wait = Math.min(READING_SECONDS, this.reading.secondsLeft);
    const footer = (
      <Column gap={8}>
        <AgreementTick of={this.terms} caption="我已充分阅读并充分理解以上内容" />
        <Button name="btn_logout" block disabled={wait > 0} onTap={() => this.onLogoutClick()}>
          {wait > 0 && `(${wait}s)`}申请注销
        </Button>
      </Column>
    );
    return (
      <Page title="账号注销" footer={footer}>
        <Card name="panel_content" title="注销后，账号将无法找回">
          <Text name="label_content" class={css.agreement}>
            {this.content}
          </Text>
        </Card>
      </Page>
    );
  }
}

/*
 * Shows the state of a real-name application: passed, rejected or under review. Loading fetches
 * the details into `info`, from which the drawing picks the look and, after a rejection, adds the
 * reason and a way to apply again. A successful load also copies the status to `DUser`, so the
 * rest of the app sees it.
 */
import { BadgeCheck, Hourglass, X } from 'lucide-preact';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { type AuthInfo, AuthStatus } from '#protocol/replies/profile.ts';
import { Button } from '#ui/kit/button.tsx';
import { Card, Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Pending } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Outcome } from '#ui/widgets/outcome.tsx';

export interface AuthResultData {
  isUrgent?: boolean;
  /** Runs when the player leaves, unless it is to try again. */
  callBack?: () => unknown;
}

function lookOf(status: AuthStatus) {
  if (status === AuthStatus.SUCCESS) return { icon: BadgeCheck, tone: 'teal', title: '已实名' } as const;
  if (status === AuthStatus.REJUCT) return { icon: X, tone: 'cinnabar', title: '审核未通过' } as const;
  // Whatever is neither passed nor rejected counts as under review, including a status added
  // later.
  return { icon: Hourglass, tone: 'gold', title: '审核中' } as const;
}

export class UIAuthResult extends Screen<AuthResultData | undefined> {
  @observable private info?: AuthInfo;
  @observable private failed = false;

  override onLoadCompleted(): void {
    void this.load();
  }

  override onBackPress(): void {
    // `callBack` is handed to the closing step instead of being called here; `reverify` uses plain
    // `close` and so skips it.
    this.closeAfter(this.data?.callBack);
  }

  private get rejected(): boolean {
    return this.info?.authStatus === AuthStatus.REJUCT;
  }

  private async load(): Promise<void> {
    this.failed = false;
    // `rejected` reads the `info` of an earlier load. With `isUrgent` set and no `info` yet the
    // argument is 1; once a rejected `info` is held it is 0.
    const reply = await this.own(LHttpAPI.getAuthInfo(this.data?.isUrgent && !this.rejected ? 1 : 0));
    this.failed = !reply.ok;
    // `info` is left as it was, so a failed reload keeps the details already on show.
    if (!reply.ok) return tellFailure(reply);
    this.info = reply.data;
    DUser.isRealAuth = Boolean(reply.data.auth);
    DUser.authStatus = reply.data.authStatus;
  }

  private reverify(): void {
    // Passes `isUrgent` on so the new application keeps it, but not `callBack`.
    uicenter.show('Auth', UILayer.sceneTop, { data: { isUrgent: this.data?.isUrgent } });
    this.close();
  }

  private renderState() {
    // The failure and its retry appear only while there is no `info` to draw.
    if (!this.info) return <Pending failure={this.failed} onRetry={() => this.load()} />;
    const { authStatus, name, idCard, remark } = this.info;
    return (
      <>
        <Outcome {...lookOf(authStatus)} iconName="img_auth" titleName="label_desc" />
        <Card flush>
          <Row title="真实姓名" value={<Text name="label_realname">{name}</Text>} />
          <Row title="证件号码" value={<Text name="label_id_num">{idCard}</Text>} />
        </Card>
        {this.rejected && (
          <>
            <Card name="box_apply" title="未通过的原因">
              <Text name="label_fail_result" tone="cinnabar">
                {remark}
              </Text>
            </Card>
            <Button name="btn_reverify" block onTap={() => this.reverify()}>
              重新认证
            </Button>
          </>
        )}
      </>
    );
  }

  render() {
    return (
      <Page title="实名认证" onBack={false}>
        {this.renderState()}
        <Button name="btn_pass" variant="secondary" block onTap={() => this.onBackPress()}>
          返回
        </Button>
      </Page>
    );
  }
}

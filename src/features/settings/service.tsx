/*
 * Shows the ways to reach customer service: a help page with the account id and the WeChat
 * account, and a dialog with the phone number. The page's rows open the dialog and the feedback
 * screen by name. Both classes draw their values from the shared `DUser`.
 */
import { Headset, MessageSquareText, Phone } from 'lucide-preact';
import { DUser } from '#core/user.ts';
import { callService, loadContacts } from '#net/session/contacts.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Card, Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { opens } from '#ui/opens.ts';
import { Screen } from '#ui/screen.ts';
import { Outcome } from '#ui/widgets/outcome.tsx';

export class UIServiceHelp extends Screen {
  override onLoadCompleted(): void {
    // Not awaited, so the page does not wait for the request; the labels show whatever `DUser`
    // holds when they are drawn.
    void loadContacts(this);
  }

  render() {
    return (
      <Page title="客服帮助">
        <Outcome icon={Headset} title="有问题，找我们">
          <Text name="label_id" tone="soft">
            账号ID：{DUser.uid}
          </Text>
          <Text name="label_wechat" tone="soft">
            微信公众号：{DUser.wxOfficial}
          </Text>
        </Outcome>
        <Card flush>
          <Row name="btn_service_call" icon={Phone} title="客服电话" onTap={opens('ServiceCall')} />
          <Row name="btn_feedback" icon={MessageSquareText} title="申诉/建议" onTap={opens('Complain')} />
        </Card>
      </Page>
    );
  }
}

export class UIServiceCall extends Screen {
  /**
   * This dialog loads nothing itself, so the number must be in `DUser` by the time it is drawn.
   */
  render() {
    return (
      <Dialog
        title="客服电话"
        onClose={() => this.close()}
        actions={
          <Button name="btn_call" icon={Phone} onTap={callService}>
            拨打
          </Button>
        }
      >
        <Text name="label_phone" size="xl" tone="teal" bold center>
          {DUser.servicePhone}
        </Text>
      </Dialog>
    );
  }
}

/*
 * Edits the buyer details that later invoice requests are filled with. It is not a screen itself:
 * the host calls `restart` and `render`, and lends its request handling.
 */
import { telling } from '#net/http/failure.ts';
import { Button } from '#ui/kit/button.tsx';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DCardEditTicket } from '../requests.ts';
import { InvoiceFields } from './fields.tsx';

/** The order list's third tab. */
export class UICardSaveTicket {
  private readonly fields: InvoiceFields;

  constructor(private readonly host: Screen<unknown>) {
    // Built here because it needs `host`, which a field initializer could run too early to see.
    this.fields = new InvoiceFields(host);
  }

  restart(): void {
    void this.fields.restart();
  }

  private async save(): Promise<void> {
    const form = this.fields.checked();
    if (!form) return;
    const reply = await this.host.busy(telling(DCardEditTicket.getLearnCardEditTicket(form)));
    // A failure is told by `telling`, and the inputs stay.
    if (reply.ok) uicenter.createWaitBox('信息已提交');
  }

  render() {
    return (
      <>
        {this.fields.render()}
        <Button name="btn_save" onTap={() => this.host.oneAtATime(() => this.save())}>
          保存
        </Button>
      </>
    );
  }
}

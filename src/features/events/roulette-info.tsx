/*
 * Collects the name, phone number and address for a won prize and saves them on the server. The
 * fields start from what the prize already carries, are edited as observable state and are checked
 * only on saving. A successful save tells the history list to reload before the dialog closes,
 * while a failed one leaves the dialog and its input as they are.
 */
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { DRouletteSaveAddress } from '#net/activities/lottery.ts';
import type { WonPrize } from '#protocol/replies/events.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';

/** Where a prize is to be sent. */
export class UIRouletteInfo extends Screen<WonPrize> {
  @observable private addressee = '';
  @observable private mobile = '';
  @observable private address = '';

  override onLoadCompleted({ addressee, mobile, address }: WonPrize): void {
    // A prize without saved details starts with empty text, so that save can trim each field
    // without checking for undefined.
    this.addressee = addressee ?? '';
    this.mobile = mobile ?? '';
    this.address = address ?? '';
  }

  private async save(): Promise<void> {
    // Trimming first makes a field of mere spaces count as empty, and the trimmed text is also
    // what gets sent.
    const [address, addressee, mobile] = [this.address.trim(), this.addressee.trim(), this.mobile.trim()];
    // Checks run one at a time, so the player hears of the first gap only, and nothing is sent
    // until all three are filled.
    if (!address) return uicenter.createWaitBox('请输入收件地址');
    if (!addressee) return uicenter.createWaitBox('请输入收件人姓名');
    if (!mobile) return uicenter.createWaitBox('请输入联系电话');
    const { id, prizeId } = this.data;
    // The three texts and the ids are passed by position, with id between addressee and mobile, so
    // mind the order when changing them.
    const reply = await this.busy(DRouletteSaveAddress.reqLotterySaveAddress(address, addressee, id, mobile, prizeId));
    if (!reply.ok) return;
    // The prize held by the history list still has the old details. Without a reload, opening this
    // dialog from there again would show them.
    Dispatcher.dispatch(UI_EVENT.REFRESH_ROULETTE_HISTORY);
    uicenter.createWaitBox('填写成功');
    this.close();
  }

  render() {
    const save = (
      <Button name="btn_save" onTap={() => this.save()}>
        保存
      </Button>
    );
    return (
      <Dialog title="收件信息" closeName="btn_ok" onClose={() => this.close()} actions={save}>
        <Field
          name="input_name"
          label="收件人"
          placeholder="收件人姓名"
          boxed
          maxLength={30}
          value={this.addressee}
          onInput={(text) => (this.addressee = text)}
        />
        <Field
          name="input_phone"
          label="联系电话"
          placeholder="联系电话"
          boxed
          type="tel"
          maxLength={20}
          value={this.mobile}
          onInput={(text) => (this.mobile = text)}
        />
        <Field
          name="input_address"
          label="收件地址"
          placeholder="收件地址：省、市、区及门牌号"
          rows={3}
          maxLength={200}
          value={this.address}
          onInput={(text) => (this.address = text)}
        />
      </Dialog>
    );
  }
}

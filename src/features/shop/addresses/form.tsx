/*
 * Edits a delivery address, or makes a new one when opened without `address`. Opening fills the
 * draft in `texts` and `sex`, the controls replace parts of that draft, and `save` checks it,
 * sends it and hands the result to the opener's `callBack`. Nothing reaches the opener before the
 * server has accepted the record.
 */
import { observable } from '#engine/observable.ts';
import { CMall } from '#net/pay/mall.ts';
import { type AddressInfo, AddressSex } from '#protocol/replies/market.ts';
import { Button } from '#ui/kit/button.tsx';
import { CheckBox } from '#ui/kit/choice.tsx';
import { Field, type FieldProps } from '#ui/kit/field.tsx';
import { Card, Line } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './addresses.module.css';

export interface AddressFormData {
  address?: AddressInfo;
  /** Gets the saved address, with its id. */
  callBack?: (address: AddressInfo) => unknown;
}

/**
 * Its keys are also the names that `field` accepts. Every new form starts from this one object, so
 * it must not be changed in place.
 */
const BLANK = { name: '', tel: '', address: '', room: '' };

export class UIAddAddress extends Screen<AddressFormData> {
  @observable private texts = BLANK;
  @observable private sex: AddressSex | undefined;

  override onLoadCompleted({ address }: AddressFormData): void {
    // When editing, this is the opener's own object until the first input replaces it with a copy.
    this.texts = address ?? BLANK;
    this.sex = address?.sex;
  }

  private async save(): Promise<void> {
    // The checks run in the order of the fields and stop at the first gap, so the player is told
    // of one thing at a time and the form stays open.
    const { name, tel, address, room } = this.texts;
    const { sex } = this;
    if (!name) return uicenter.createWaitBox('请填写姓名!');
    if (sex !== AddressSex.man && sex !== AddressSex.woman) return uicenter.createWaitBox('请选择性别!');
    if (!tel) return uicenter.createWaitBox('请填写手机号码!');
    if (!address) return uicenter.createWaitBox('请填写地址!');
    if (!room) return uicenter.createWaitBox('请填写门牌号!');
    const record = { id: this.data.address?.id, acquiescence: 0, name, tel, address, room, sex };
    const reply = await this.busy(CMall.reqSaveAddress(record));
    if (!reply.ok) return;
    this.close();
    // A new address has no id before the reply brings one. Without an id in the reply, the one
    // that the form was opened with is kept: editing '7' reports '7'.
    this.data.callBack?.({ ...record, id: reply.data?.id ?? record.id });
    uicenter.createWaitBox('保存成功!');
  }

  private field(key: keyof typeof BLANK, props: Omit<FieldProps, 'value' | 'onInput'>) {
    // Builds a new object instead of writing into the old one, which may be `BLANK` or the
    // opener's address.
    const onInput = (text: string) => (this.texts = { ...this.texts, [key]: text });
    return <Field {...props} name={`input_${key}`} captioned value={this.texts[key]} onInput={onInput} />;
  }

  /**
   * Both boxes draw from the one `sex`, so ticking one clears the other. Unticking leaves it
   * undefined, which `save` refuses.
   */
  private sexBox(name: string, sex: AddressSex, caption: string) {
    return (
      <CheckBox name={name} checked={this.sex === sex} onChange={(ticked) => (this.sex = ticked ? sex : undefined)}>
        {caption}
      </CheckBox>
    );
  }

  render() {
    const footer = (
      <Button name="btn_confirm" onTap={() => this.oneAtATime(() => this.save())}>
        保存
      </Button>
    );
    return (
      <Page title={this.data.address ? '编辑地址' : '新增地址'} footer={footer}>
        <Card>
          {this.field('name', { label: '收货人', placeholder: '请填写姓名' })}
          <Line class={css.sexes} gap={56}>
            {this.sexBox('checkbox_man', AddressSex.man, '先生')}
            {this.sexBox('checkbox_woman', AddressSex.woman, '女士')}
          </Line>
          {this.field('tel', { label: '手机号', placeholder: '请填写手机号码', type: 'tel' })}
          {this.field('address', { label: '地址', placeholder: '省、市、区和街道' })}
          {this.field('room', { label: '门牌号', placeholder: '例：3幢502' })}
        </Card>
      </Page>
    );
  }
}

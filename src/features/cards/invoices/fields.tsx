/*
 * Holds and draws the buyer's details for an invoice, shared by the saved-details tab and the
 * request screen. `restart` fills the form from the server, the chosen type decides which fields
 * are shown, and `checked` turns the result into the data to send. The `FIELDS` table drives
 * filling, checking and drawing alike, so a field is changed there and in `BLANK`. Requests run
 * through the `owner` passed in.
 */
import type { ComponentChildren } from 'preact';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { telling } from '#net/http/failure.ts';
import type { InvoiceForm } from '#protocol/endpoints/card.ts';
import { TicketType } from '#protocol/replies/cards.ts';
import { RadioGroup } from '#ui/kit/choice.tsx';
import { Card, Column } from '#ui/kit/layout.tsx';
import css from '../cards.module.css';
import { DCardTicketInfo } from '../requests.ts';
import { TextsForm } from '../texts-form.tsx';

const TYPES = [
  { value: TicketType.personal, name: 'btn_personal', label: '个人' },
  { value: TicketType.enterprise, name: 'btn_enterprise', label: '企业' },
  { value: TicketType.institution, name: 'btn_institution', label: '事业单位' },
];
const BLANK = {
  account: '',
  accountBank: '',
  companyAddress: '',
  companyTel: '',
  taxpayerId: '',
  ticketTitle: '',
  email: '',
};
/**
 * `personal` marks a field that is shown for a personal invoice too; the others appear for an
 * enterprise or an institution. The order here is the order on screen.
 */
const FIELDS = [
  { key: 'ticketTitle', title: '发票抬头', required: true, personal: true },
  { key: 'taxpayerId', title: '纳税人识别号', required: true, personal: false },
  { key: 'email', title: '接收发票邮箱', required: true, personal: true },
  { key: 'companyAddress', title: '单位地址', required: false, personal: false },
  { key: 'companyTel', title: '单位电话', required: false, personal: false },
  { key: 'account', title: '开户账号', required: false, personal: false },
  { key: 'accountBank', title: '开户行', required: false, personal: false },
] as const;

/** Whom an invoice is made out to: the form of the saved details and of each order's request. */
export class InvoiceFields {
  @observable private type = TicketType.personal;
  private readonly form = new TextsForm(BLANK);

  constructor(private readonly owner: Owner) {}

  /** Empties the form and fills it with the saved details. Resolves to whether they came. */
  async restart(): Promise<boolean> {
    // Cleared before the request, so a failure leaves a blank personal form and not the details of
    // an earlier visit.
    this.form.reset();
    this.type = TicketType.personal;
    const reply = await this.owner.own(telling(DCardTicketInfo.getLearnCardTicketInfo()));
    if (!reply.ok) return false;
    // A successful reply without data means nothing was saved, which still counts as having come.
    const saved = reply.data ?? {};
    // A saved type that is not among `TYPES` leaves the personal type in place.
    this.type = TYPES.find(({ value }) => value === saved.type)?.value ?? this.type;
    for (const { key } of FIELDS) if (saved[key]) this.form.set(key, saved[key]);
    return true;
  }

  private get shown() {
    // A personal invoice shows the title and the email; the other two types show all seven fields.
    return FIELDS.filter(({ personal }) => personal || this.type !== TicketType.personal);
  }

  /** Every field, the hidden ones too; or nothing, having told what is missing. */
  checked(): InvoiceForm | undefined {
    // Checks just the fields on show, so a personal invoice is not held up by a missing taxpayer
    // number. A required field brings its message, an optional one `false`.
    if (!this.form.isFilled(this.shown.map(({ key, title, required }) => [key, required && `请输入${title}`]))) return;
    const { email, ...texts } = this.form.texts;
    return { ...texts, type: this.type, channel: 1, email };
  }

  /** `more` follows the fields of an enterprise or an institution. */
  render(more?: ComponentChildren) {
    return (
      <Card class={css.form}>
        <Column class={css.part}>
          *开票类型：
          <RadioGroup label="开票类型" options={TYPES} value={this.type} onChange={(type) => (this.type = type)} />
        </Column>
        {this.shown.map(({ key, title, required }) =>
          this.form.field(key, {
            name: `input_${key}`,
            label: `${required ? '*' : ''}${title}：`,
            placeholder: `请输入${title}`,
          }),
        )}
        {this.type !== TicketType.personal && more}
      </Card>
    );
  }
}

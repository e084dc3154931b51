import { observable } from '#engine/observable.ts';
import { DMatchEntryFormType, EntrantSex } from '#protocol/competitions.ts';
import { legacyEscape } from '#protocol/legacy-escape.ts';
import type { DMatchEntryForm } from '#protocol/replies/competitions.ts';
import { UIAddPhoto } from '#ui/widgets/photos.ts';
import { RegionChoice } from '#ui/widgets/region-field.tsx';

const { TEXT, PHOTO, SELECT, INVITE, CHECKOUT, IDCARD } = DMatchEntryFormType;

export const MOST_PHOTOS = 3;
const MOST_INVITE_CODES = 3;
const NO_INVITE_CODE = '0000';

const MISSING: Partial<Record<DMatchEntryFormType, string>> = {
  [PHOTO]: '未添加 ',
  [SELECT]: '未选择 ',
  [CHECKOUT]: '请阅读并同意',
};

/** One field of an entry form, with what the player has put into it. */
export class FormField {
  @observable text = '';
  @observable sex: EntrantSex | undefined;
  @observable consent = false;
  /** The number over which he has been asked to change the group. */
  askedOver: string | undefined;
  readonly photos = new UIAddPhoto(MOST_PHOTOS);
  readonly region: RegionChoice | undefined;
  /** A verified value is shown in an input, whatever the field's own kind. */
  readonly control: DMatchEntryFormType;

  constructor(readonly record: DMatchEntryForm) {
    const { type, name, authentication, inputContent } = record;
    this.control = authentication ? TEXT : type;
    this.text = authentication || (type === INVITE ? NO_INVITE_CODE : (inputContent ?? ''));
    if (this.control === PHOTO) this.photos.reset(this.text);
    this.region = type === TEXT && name === 'city' && !authentication ? new RegionChoice() : undefined;
    void this.region?.reset();
  }

  /** What to say when it is required and empty. */
  get missing(): string | undefined {
    const { required, content } = this.record;
    return required === 1 && !this.isFilled ? (MISSING[this.control] ?? '未输入 ') + content : undefined;
  }

  /** What keeps its answer from being sent to a competition that admits this sex. */
  objection(admitted: number | undefined): string | undefined {
    const { text } = this;
    if (this.record.type === INVITE) {
      if (!text) return '请输入邀请码';
      return text.split(/[,，]/).length > MOST_INVITE_CODES ? '请勿输入超过3个邀请码' : undefined;
    }
    const parity = this.record.type === IDCARD ? Number(text.at(-2)) % 2 : undefined;
    if (admitted === EntrantSex.men && parity === 0) return '该赛事限制为男子组，请选择其他赛事报名';
    return admitted === EntrantSex.women && parity === 1 ? '该赛事限制为女子组，请选择其他赛事报名' : undefined;
  }

  /** The server's record with the answer in it, once the photos are uploaded. */
  getData(): DMatchEntryForm {
    const { record, control } = this;
    if (control === CHECKOUT) return { ...record, consent: this.consent };
    if (control === SELECT) return { ...record, inputContent: this.sex ? String(this.sex) : null };
    if (control !== PHOTO) return { ...record, inputContent: this.answer };
    // An address that came with the form is escaped already.
    const addresses = this.photos.getDatas().map(({ url = '', b64Data }) => (b64Data ? legacyEscape(url) : url));
    return { ...record, inputContent: addresses.join(), isAdd: addresses.length > 0, inputCache: null };
  }

  private get answer(): string {
    return this.region ? this.region.names.join('-') : this.text;
  }

  private get isFilled(): boolean {
    if (this.control === PHOTO) return this.photos.getDatas().length > 0;
    if (this.control === SELECT) return this.sex !== undefined;
    return this.control === CHECKOUT ? this.consent : this.answer !== '';
  }
}

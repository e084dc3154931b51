/*
 * Shows and sends the form with which a player first applies to be a sudoku athlete. Typed and
 * picked texts live together in one observable record, while document kind, gender and rank are
 * fields of their own. The document kind decides which rows are drawn, which facts are required
 * and which are sent, so these three places must change together. Submitting checks the facts, the
 * agreement, the rank and the photo in that order, sends the application, and reads the athlete's
 * record again before the form closes.
 */
import { CalendarDays, MapPin } from 'lucide-preact';
import { DApp } from '#core/config/build.ts';
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { phoneLengthFault, requestCode } from '#net/session/sms-code.ts';
import { DocumentKind, type DsportsManParam } from '#protocol/athletes.ts';
import { GameKind } from '#protocol/kinds.ts';
import { legacyEscape } from '#protocol/legacy-escape.ts';
import { Button } from '#ui/kit/button.tsx';
import { DropDown } from '#ui/kit/choice.tsx';
import { Field, type FieldProps } from '#ui/kit/field.tsx';
import { Card, Column, Row } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { EAnimType, UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Agreement, AgreementTick, PageLink } from '#ui/widgets/agreement.tsx';
import { CodeCountdown, CodeField } from '#ui/widgets/code-field.tsx';
import { UIAddPhotoItem } from '#ui/widgets/photos.ts';
import { sendWithPhoto } from '../exams/upload-form.tsx';
import { LevelChoice, NO_LEVEL, RankPhoto, TITLE } from './parts.tsx';
import { DAthleteAuth, DCheckAthleteID, hasApplied, lookUpAthlete, showAthlete } from './requests.ts';

const DOCUMENTS = [
  { value: DocumentKind.mainland, name: 'btn_mainland', label: '中国大陆' },
  { value: DocumentKind.other, name: 'btn_other', label: '非中国大陆' },
];
/**
 * The value is the index: 0 is the prompt, 1 male and 2 female. Since 0 is falsy, missing() treats
 * the prompt as not filled in.
 */
const GENDERS = ['请选择性别  Gender', '男  Male', '女  Female'].map((label, value) => ({ value, label }));

/** `location` and `birth` come from the pickers; `city` is typed in place of a location abroad. */
const EMPTY = { name: '', idCard: '', phone: '', phoneCode: '', nationality: '', location: '', birth: '', city: '' };
type Texts = typeof EMPTY;

/**
 * The pickers return nothing here. Their choice comes back through the Dispatcher events that
 * onLoadCompleted listens to.
 */
function showPicker(name: 'ScrollViewCity' | 'ScrollViewBirthday'): void {
  uicenter.show(name, UILayer.dialog, { data: { isNoUpLoad: true }, anim: EAnimType.bottom });
}

export interface AthleteAuthData {
  /** Runs when the form is closed by its own buttons. */
  callBack?: () => unknown;
}

/** The first application. The code, the city, the photo and the tick are kept from one opening to the next. */
export class UIAthleteAuth extends Screen<AthleteAuthData | undefined> {
  /**
   * Replaced as a whole by set() and never changed in place, so EMPTY stays empty and the
   * observable sees an assignment.
   */
  @observable private texts = EMPTY;
  @observable private status = DocumentKind.mainland;
  @observable private gender = 0;
  @observable private level = NO_LEVEL;
  private readonly photo = new UIAddPhotoItem();
  private readonly privacy = new Agreement('请阅读并且同意隐私政策');
  private readonly countdown = new CodeCountdown(this, '获取验证码');

  private get isMainland(): boolean {
    return this.status === DocumentKind.mainland;
  }

  /**
   * Starts each opening afresh except for the texts carried over, then asks for the identity
   * already known, which may arrive while the player is typing.
   */
  override onLoadCompleted(): void {
    const { phoneCode, city } = this.texts;
    this.texts = { ...EMPTY, phoneCode, city };
    this.status = DocumentKind.mainland;
    this.gender = 0;
    this.level = NO_LEVEL;
    // A countdown still running from an earlier opening goes on, so reopening the form does not
    // cut the wait for a new code short.
    if (this.countdown.running) this.countdown.resume();
    else this.countdown.reset();
    // Province and city are joined by a hyphen, so province A with city B is stored and sent as
    // "A-B".
    this.listen(Dispatcher, UI_EVENT.CITY_CHANGE, (place) => this.set({ location: `${place.province}-${place.city}` }));
    this.listen(Dispatcher, UI_EVENT.BIRTH_DAY_CHANGE, (birth) => this.set({ birth }));
    void this.reqIdentity();
  }

  /**
   * Merges into the current texts, so two changes in a row to different keys both survive.
   */
  private set(changes: Partial<Texts>): void {
    this.texts = { ...this.texts, ...changes };
  }

  /**
   * Fills in the name and document number from the server if the player has entered neither.
   */
  private async reqIdentity(): Promise<void> {
    const reply = await this.own(DCheckAthleteID.getIDAuth());
    // Read after the wait, not before it, so that what was typed while the request ran is seen.
    const { name, idCard } = this.texts;
    // What he has typed meanwhile stays, and the one goes only with the other.
    if (reply.ok && !name && !idCard) this.set({ name: reply.data?.name ?? '', idCard: reply.data?.idCard ?? '' });
  }

  /**
   * Shared by the exit button, the back button and a successful submit, so callBack runs after
   * each of them. It says nothing of whether an application was sent.
   */
  private leave(): void {
    this.closeAfter(this.data?.callBack);
  }

  /** The reminder of the first thing about the person that is missing. */
  private missing(): string | undefined {
    const { name, idCard, phone, phoneCode, nationality, location, birth, city } = this.texts;
    // Mainland applicants need only a city from the picker. Others need gender, nationality, birth
    // date and a typed city, so a value left over from the other kind of document neither helps
    // nor hinders.
    const origin = this.isMainland
      ? { 请选择城市: location }
      : { 请选择性别: this.gender, 请输入国家: nationality, 请选择出生日期: birth, 请输入城市: city };
    // The keys are the reminders shown to the player, and their order is the order of asking. It
    // follows the writing order because none of the keys looks like an integer.
    const required = {
      请输入姓名: name,
      请输入身份证号: idCard,
      请输入联系方式: phone,
      请输入验证码: phoneCode,
      ...origin,
    };
    // An empty text or gender 0 counts as missing. With a name and document number but no phone
    // and no code, the result is the reminder for the phone; with nothing missing it is undefined.
    return Object.entries(required).find(([, value]) => !value)?.[0];
  }

  /**
   * Builds the request from the fields as they are when it is called, which is once sendWithPhoto
   * has an address to pass on.
   */
  private application(address: string): DsportsManParam {
    const { status, level, gender } = this;
    const { name, phone, idCard, phoneCode, nationality, location, birth, city } = this.texts;
    // A mainland applicant is sent with a fixed nationality and the picked location, without
    // gender or birth. For others the typed city goes out as location: city "Lima" becomes
    // location "Lima".
    const origin = this.isMainland ? { nationality: '中国', location } : { nationality, gender, birth, location: city };
    // Rank 0 needs no certificate, so its application carries no url whatever address comes in.
    const url = level > 0 ? legacyEscape(address) : undefined;
    return { name, phone, status, idCard, level, type: GameKind.sudoku, phoneCode, ...origin, url };
  }

  /**
   * Stops at the first check that fails, with one reminder at a time. The form stays open until
   * the application has gone through and the record has been read again.
   */
  private async submit(): Promise<void> {
    const missing = this.missing();
    if (missing) return uicenter.createWaitBox(missing);
    // Runs after the facts and before the rank, so its reminder comes between theirs; the test
    // relies on this place.
    if (!this.privacy.check()) return;
    if (this.level === NO_LEVEL) return uicenter.createWaitBox('请选择段位');
    // A photo kept from before is ignored when the rank is 0, since that rank neither shows the
    // photo slot nor needs a picture.
    const photo = this.level > 0 ? this.photo.photoData : undefined;
    if (this.level > 0 && !photo) return uicenter.createWaitBox('请上传段位图片');
    if (!(await sendWithPhoto(this, photo, (address) => DAthleteAuth.applyAthleteAuth(this.application(address)))))
      return;
    const athlete = await lookUpAthlete(this);
    if (!athlete) return;
    // Without this condition showAthlete would open AthleteAuth, the very form that is about to
    // close, for a record with no application.
    if (hasApplied(athlete)) showAthlete(athlete);
    this.leave();
  }

  /**
   * Builds one captioned input bound to a key of texts. For idCard the control is named
   * input_idCard, the name by which the test finds it. The limits are spread last, so they win
   * over the defaults set here.
   */
  private field(key: keyof Texts, label: string, english: string, limits?: Partial<FieldProps>) {
    const placeholder = `请输入${label}  ${english}`;
    const input = { name: `input_${key}`, label, placeholder, value: this.texts[key], ...limits };
    return <Field key={key} {...input} captioned onInput={(text) => this.set({ [key]: text })} />;
  }

  /**
   * A mainland ID number has 18 characters, digits with a possible X at the end, hence the length
   * and the pattern.
   */
  private mainlandRows() {
    const title = this.texts.location || '请选择目前所在城市  Current city';
    return (
      <>
        {this.field('idCard', '身份证号', 'ID number', { maxLength: 18, allow: /[\dXx]/ })}
        <Row name="box_location" icon={MapPin} title={title} onTap={() => showPicker('ScrollViewCity')} />
      </>
    );
  }

  /**
   * Shares the idCard text with the mainland rows, so a number typed there is still present after
   * the document kind changes. Here letters and up to 30 characters are accepted.
   */
  private otherRows() {
    const title = this.texts.birth || '请选择出生日期  Date of birth';
    const onChange = (gender: number) => (this.gender = gender);
    return (
      <>
        {this.field('nationality', '国家', 'Nationality')}
        {this.field('idCard', '证件号码', 'ID number', { maxLength: 30 })}
        <DropDown name="box_gender" label="性别" options={GENDERS} value={this.gender} onChange={onChange} />
        <Row name="box_birth" icon={CalendarDays} title={title} onTap={() => showPicker('ScrollViewBirthday')} />
        {this.field('city', '城市', 'Current city')}
      </>
    );
  }

  /**
   * The ranks start at 0 here, unlike in the form for a change of rank. The photo slot appears
   * only for ranks above 0, in step with the check in submit.
   */
  render() {
    const { phone, phoneCode } = this.texts;
    const footer = (
      <>
        <Button name="btn_exit" variant="secondary" onTap={() => this.leave()}>
          退出
        </Button>
        <Button name="btn_commit" onTap={() => this.oneAtATime(() => this.submit())}>
          提交
        </Button>
      </>
    );
    return (
      <Page title={TITLE} onBack={() => this.leave()} footer={footer}>
        <Card>
          <Column gap={8}>
            <DropDown
              name="box_card_type"
              label="证件类型"
              options={DOCUMENTS}
              value={this.status}
              onChange={(status) => (this.status = status)}
            />
            {this.field('name', '姓名', 'Name')}
            {this.field('phone', '手机号', 'Mobile number', { type: 'tel' })}
            <CodeField
              captioned
              countdown={this.countdown}
              value={phoneCode}
              onInput={(text) => this.set({ phoneCode: text })}
              onRequest={() => requestCode(this.countdown, phone, phoneLengthFault(phone))}
            />
            {this.isMainland ? this.mainlandRows() : this.otherRows()}
            <LevelChoice lowest={0} value={this.level} onChange={(level) => (this.level = level)} />
          </Column>
        </Card>
        {this.level > 0 && <RankPhoto of={this.photo} />}
        <AgreementTick of={this.privacy} name="check_private" caption="我已阅读并同意">
          <PageLink name="label_privacy" url={DApp.urlPrivacypolicy}>
            隐私政策
          </PageLink>
        </AgreementTick>
      </Page>
    );
  }
}

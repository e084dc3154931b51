/*
 * Collects a buyer's contact details and hands them to whoever opened the form. The opener's data
 * decides whether school and region are shown and whether the organisation is typed or picked from
 * a search. On submit the texts are checked, the region is awaited and the values go to callfun in
 * a fixed order. The form does not close itself.
 */
import { observable } from '#engine/observable.ts';
import { ORG_TYPE } from '#modes/exams/examinee/binding.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { SELECT_TYPE } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { Organisation } from '#protocol/replies/exams.ts';
import { Button } from '#ui/kit/button.tsx';
import { Card, Column, Row } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { RegionChoice, RegionField } from '#ui/widgets/region-field.tsx';
import css from '../cards.module.css';
import { TextsForm } from '../texts-form.tsx';

/**
 * The order is a contract: submit() spreads the region's three names into the middle, and openers
 * destructure by position.
 */
export type ContactValues = [
  name: string,
  mobile: string,
  idCard: string,
  orgName: string,
  province: string,
  city: string,
  area: string,
  orgId: Id,
];

export interface CardContactData {
  showCity?: boolean;
  showSchool?: boolean;
  orgType?: ORG_TYPE;
  /** The opener closes the form once it has used the values. */
  callfun(...values: ContactValues): unknown;
}

/**
 * Sent as orgId when no organisation was picked, so the last value is always present. A typed
 * school name goes out with -1.
 */
const NOT_PICKED = -1;
const ORGANISATION = '所属单位/学校:';

export class UICardContact extends QuietScreen<CardContactData> {
  private readonly form = new TextsForm({ name: '', mobile: '', idCard: '', orgName: '' });
  private readonly region = new RegionChoice();
  /**
   * Kept beside the form's texts because a name alone does not show that an organisation was
   * picked.
   */
  @observable private orgId: Id | undefined;

  /**
   * Clears the texts, the picked id and the region together; a leftover id would otherwise go out
   * with the next person's details.
   */
  override onLoadCompleted(): void {
    this.form.reset();
    this.orgId = undefined;
    void this.region.reset();
  }

  /**
   * When orgType is left out the name is typed by hand, which is how the card shops open this
   * form.
   */
  private get picksOrganisation(): boolean {
    return this.data.orgType === ORG_TYPE.SELECT;
  }

  private pickOrganisation(): void {
    // Sets the name and the id from the same result, so the name displayed and the id submitted
    // belong together.
    const callBack = ({ orgName, orgId }: Organisation) => {
      this.form.set('orgName', orgName);
      this.orgId = orgId;
    };
    const data = { gametype: GameKind.gobang, selectType: SELECT_TYPE.SCHOOL, callBack } as const;
    uicenter.show('FindOrganization', UILayer.notice, { data });
  }

  private async submit(): Promise<void> {
    const { showSchool = false, callfun } = this.data;
    // The school entry carries a message only if the field is shown for typing. Otherwise it is
    // false, as the name is either not asked for or checked through orgId below.
    const isFilled = this.form.isFilled([
      ['name', '请输入姓名'],
      ['mobile', '请输入联系方式'],
      ['idCard', '请输入身份证'],
      ['orgName', showSchool && !this.picksOrganisation && '请输入所属单位/学校的名称'],
    ]);
    if (!isFilled) return;
    // Tests the id instead of the displayed name, and compares with undefined so that an id of 0
    // would still count as picked.
    if (this.picksOrganisation && this.orgId === undefined) return uicenter.createWaitBox('请选择所属单位');
    // The region goes along even where its pickers are hidden.
    if (!(await this.busy(this.region.isLoaded()))) return;
    const { name, mobile, idCard, orgName } = this.form.texts;
    // Awaiting the opener keeps this submit running until its work is done, which stops a second
    // tap from sending the values again.
    await callfun(name, mobile, idCard, orgName, ...this.region.names, this.orgId ?? NOT_PICKED);
  }

  private renderOrganisation() {
    const placeholder = '请输入所属单位/学校';
    if (!this.picksOrganisation)
      return this.form.field('orgName', { name: 'input_organ', label: ORGANISATION, placeholder });
    // The fallback is display text only; the stored name stays empty until something is picked.
    const value = this.form.texts.orgName || '请选择';
    return <Row name="box_organ" title={ORGANISATION} value={value} onTap={() => this.pickOrganisation()} />;
  }

  render() {
    const { form } = this;
    const submit = (
      <Button name="btn_submit" onTap={() => this.oneAtATime(() => this.submit())}>
        提交
      </Button>
    );
    // The organisation row appears for showSchool or for picking, so SELECT alone is enough, while
    // showCity alone governs the region. The ID field accepts x besides digits, because a mainland
    // ID number can end in X.
    return (
      <Page title="填写信息" footer={submit}>
        <Card class={css.form}>
          {form.field('name', { name: 'input_name', label: '姓名：', placeholder: '请输入姓名' })}
          {form.field('mobile', {
            name: 'input_phone',
            label: '联系电话：',
            placeholder: '请输入联系电话',
            type: 'tel',
            allow: /\d/,
          })}
          {form.field('idCard', {
            name: 'input_idcard',
            label: '身份证号码：',
            placeholder: '请输入身份证号码',
            allow: /[\dxX]/,
          })}
          {(this.data.showSchool || this.picksOrganisation) && this.renderOrganisation()}
          {this.data.showCity && (
            <Column class={css.part}>
              现居地址:
              <RegionField region={this.region} />
            </Column>
          )}
        </Card>
      </Page>
    );
  }
}

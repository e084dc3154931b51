/*
 * Collects an examinee's personal data, region and two organisations, and hands them to the caller
 * as one record. The fields write straight into observable state; submit looks for a complaint
 * first, then waits for the region and calls callfun. The orgType in the data decides whether the
 * organisations are typed, picked on the FindOrganization screen or left out.
 */
import { Building2, IdCard, type LucideIcon, School, Smartphone, UserRound } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { type ExamGame, OTHER_ORGANISATION, SELECT_TYPE } from '#protocol/exams.ts';
import type { Examinee, Organisation } from '#protocol/replies/exams.ts';
import { Button } from '#ui/kit/button.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Card, Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { RegionChoice, RegionField } from '#ui/widgets/region-field.tsx';
import { ORG_TYPE } from './binding.ts';

export interface ContactData {
  gametype: ExamGame;
  showCity?: boolean;
  showSchool?: boolean;
  orgType?: ORG_TYPE;
  /** Leaving the form then opens the hall of sudoku's level exams. */
  isSudoHall?: boolean;
  /** The caller closes the form once the record is saved. */
  callfun(examinee: Examinee): unknown;
}

/**
 * Both organisations start from this one object, so they must be replaced and never changed in
 * place. Its missing ids are what marks an organisation as not yet picked.
 */
const NONE: Organisation = { orgName: '' };
const ORGANISATIONS: Record<SELECT_TYPE, { name: string; label: string; icon: LucideIcon }> = {
  [SELECT_TYPE.SCHOOL]: { name: 'input_school', label: '所属单位/学校', icon: School },
  [SELECT_TYPE.MECHANISM]: { name: 'input_mechanism', label: '培训机构', icon: Building2 },
};

export class UIExamContact extends QuietScreen<ContactData> {
  @observable private fullName = '';
  @observable private mobile = '';
  @observable private idCard = '';
  @observable private school = NONE;
  @observable private training = NONE;
  private readonly region = new RegionChoice();

  /**
   * Clears every field, so that a form loaded again does not show the examinee entered before.
   */
  override onLoadCompleted(): void {
    this.fullName = '';
    this.mobile = '';
    this.idCard = '';
    this.school = NONE;
    this.training = NONE;
    void this.region.reset();
  }

  override onBackPress(): void {
    if (this.data.isSudoHall) uicenter.show('SudoExamLevelHall', UILayer.sceneTop);
    this.close();
  }

  /**
   * Gives the first thing that is missing, in the order of the fields on the page, or undefined
   * when the form may be sent.
   */
  private complaint(): string | undefined {
    const { orgType, showSchool } = this.data;
    const { school, training } = this;
    if (!this.fullName) return '请输入姓名';
    if (!this.mobile) return '请输入联系方式';
    if (!this.idCard) return '请输入身份证';
    // Typed organisations count only when their card is shown, and one name of the two is enough.
    if (orgType === ORG_TYPE.INPUT && showSchool && !school.orgName && !training.orgName)
      return '请输入所属单位/学校的名称';
    // Picking needs both organisations. The ids are compared with undefined, so an id of 0 would
    // still count as picked.
    const isPicked = school.orgId !== undefined && training.trainOrgId !== undefined;
    return orgType === ORG_TYPE.SELECT && !isPicked ? '请选择所属单位' : undefined;
  }

  private async submit(): Promise<void> {
    const complaint = this.complaint();
    if (complaint) return uicenter.createWaitBox(complaint);
    // The names of the region are read only after this wait. When it yields false, submit ends
    // without calling callfun.
    if (!(await this.busy(this.region.isLoaded()))) return;
    const { fullName: name, mobile, idCard, school, training } = this;
    const [province, city, area] = this.region.names;
    // An organisation without an id goes out as OTHER_ORGANISATION. With only the training
    // organisation typed as 青, the record holds orgId OTHER_ORGANISATION with an empty orgName,
    // and trainOrgId OTHER_ORGANISATION with trainOrgName 青.
    await this.data.callfun({
      name,
      mobile,
      idCard,
      province,
      city,
      area,
      orgName: school.orgName,
      orgId: school.orgId ?? OTHER_ORGANISATION,
      trainOrgName: training.orgName,
      trainOrgId: training.trainOrgId ?? OTHER_ORGANISATION,
    });
  }

  /**
   * Builds the control for one organisation. Both ways of filling it in end in callBack, which
   * replaces the whole organisation in the form's state.
   */
  private organisation(selectType: SELECT_TYPE, { orgName }: Organisation, callBack: (chosen: Organisation) => void) {
    const { name, label, icon } = ORGANISATIONS[selectType];
    const { gametype, orgType } = this.data;
    if (orgType === ORG_TYPE.INPUT) {
      // Each keystroke makes a new object with a name and no id, which submit later turns into
      // OTHER_ORGANISATION.
      const onInput = (typed: string) => callBack({ orgName: typed });
      return <Field name={name} label={label} placeholder={label} icon={icon} value={orgName} onInput={onInput} />;
    }
    // The search screen gets the same callBack and answers through it, with the id included.
    const search = () =>
      uicenter.show('FindOrganization', UILayer.notice, { data: { gametype, selectType, callBack } });
    return <Row name={name} icon={icon} title={label} detail={orgName || '请选择'} onTap={search} />;
  }

  render() {
    const { showCity, showSchool, orgType = ORG_TYPE.UNKNOW } = this.data;
    const submit = (
      <Button name="btn_apply" onTap={() => this.oneAtATime(() => this.submit())}>
        提交
      </Button>
    );
    return (
      <Page title="考生信息" onBack={() => this.onBackPress()} footer={submit}>
        <Text tone="soft" size="s">
          以下信息将用于制作证书，请如实填写。
        </Text>
        <Card>
          <Field
            name="input_name"
            label="姓名"
            placeholder="考生姓名"
            icon={UserRound}
            value={this.fullName}
            onInput={(text) => (this.fullName = text)}
          />
          <Field
            name="input_phone"
            label="联系方式"
            placeholder="手机号码"
            type="tel"
            icon={Smartphone}
            value={this.mobile}
            onInput={(text) => (this.mobile = text)}
          />
          <Field
            name="input_id"
            label="身份证"
            placeholder="身份证号码"
            icon={IdCard}
            value={this.idCard}
            onInput={(text) => (this.idCard = text)}
          />
        </Card>
        {showCity && (
          <Card title="所在地区">
            <RegionField region={this.region} />
          </Card>
        )}
        {showSchool && orgType !== ORG_TYPE.UNKNOW && (
          <Card flush={orgType === ORG_TYPE.SELECT}>
            {this.organisation(SELECT_TYPE.SCHOOL, this.school, (chosen) => (this.school = chosen))}
            {this.organisation(SELECT_TYPE.MECHANISM, this.training, (chosen) => (this.training = chosen))}
          </Card>
        )}
      </Page>
    );
  }
}

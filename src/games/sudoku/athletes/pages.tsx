/*
 * Shows where an athlete stands and lets him apply for another rank. The result screen chooses its
 * view from the attestation and the pending application: a first application, a passed athlete, or
 * an empty page. A passed athlete with a pending change goes on to the check screen, and from a
 * refusal there to the edit form; without one the edit form opens directly. After a successful
 * edit the record is read again, and the screens that hold the old one are closed before a new
 * result opens.
 */
import { observable } from '#engine/observable.ts';
import { ATHLETE_GRADES, type Athlete, type DsportsmanApply, type DsportsmanInfo } from '#protocol/athletes.ts';
import { legacyEscape } from '#protocol/legacy-escape.ts';
import { AuditStatus } from '#protocol/sudoku-exams.ts';
import { Button } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Card, Row } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIAddPhotoItem } from '#ui/widgets/photos.ts';
import { AuditPage, auditText } from '../exams/audit-page.tsx';
import { sendWithPhoto } from '../exams/upload-form.tsx';
import css from './athletes.module.css';
import { AthleteCard, LevelChoice, NO_LEVEL, RankPhoto, TITLE } from './parts.tsx';
import { DAthleteAuth, lookUpAthlete, showAthlete } from './requests.ts';

const { sceneTop } = UILayer;

const showEdit = (data: Athlete) => uicenter.show('AthleteAuthEdit', sceneTop, { data });
/**
 * True for an application that still has something to tell, waiting or refused. One in another
 * state, such as passed, is not reported.
 */
const isReported = ({ state }: DsportsmanApply) => state === AuditStatus.waiting || state === AuditStatus.refused;

interface ApplicationProps {
  application: DsportsmanApply;
  /** The button after a refusal. */
  onRetry(): unknown;
}

/**
 * Serves both a first application and a change of rank. The caller decides where a retry leads.
 */
function ApplicationPage({ application, onRetry }: ApplicationProps) {
  const { state, content = '' } = application;
  // This is false unless the application was refused, so the footer then stays empty.
  const retry = state === AuditStatus.refused && (
    <Button name="btn_again" block onTap={onRetry}>
      重新申请
    </Button>
  );
  // A state that is not reported is passed on as undefined instead of being shown as a verdict.
  const status = isReported(application) ? state : undefined;
  return (
    <AuditPage title={TITLE} status={status} reason={`您提交的运动员审核未通过，原因：\n${content}`} footer={retry}>
      <AthleteCard {...application} />
    </AuditPage>
  );
}

/**
 * The row for a rank change on a passed athlete's page. It shows the rank applied for and the
 * audit state, and a tap opens the details with the same application.
 */
function RankChange({ application: data }: { application: DsportsmanApply }) {
  const onTap = () => uicenter.show('AthleteAuthCheck', sceneTop, { data });
  return (
    <Row
      name="btn_check"
      card
      class={css.change}
      title="段位变更"
      detail={ATHLETE_GRADES[data.level ?? NO_LEVEL]}
      onTap={onTap}
    >
      <b class={cx(css.state, data.state === AuditStatus.refused && css.refused)}>{auditText(data.state)}</b>
    </Row>
  );
}

/**
 * Picks its view from two facts. Attestation 0 with an application shows that application;
 * attestation 1 with none, or with one waiting or refused, shows the athlete; the rest get a page
 * with only a title.
 */
export class UIAthleteAuthResult extends Screen<DsportsmanInfo> {
  render() {
    const { attestation, sportsmanApply: application } = this.data;
    if (attestation === 0 && application) {
      // A refused first application is made again from the full form, not from the edit form,
      // which only changes the rank.
      const onRetry = () => this.closeAfter(opens('AthleteAuth'));
      // Clearing the number makes AthleteCard leave out its row while the applicant is not yet
      // attested.
      return <ApplicationPage application={{ ...application, number: undefined }} onRetry={onRetry} />;
    }
    if (attestation !== 1 || (application && !isReported(application))) return <Page title={TITLE} />;
    // Offered only while no change is pending. Otherwise the way to another attempt is through the
    // RankChange row, and there only after a refusal.
    const edit = !application && (
      <Button name="btn_edit" block onTap={() => showEdit(this.data)}>
        变更段位
      </Button>
    );
    return (
      <AuditPage title={TITLE} status={AuditStatus.passed} reason={undefined} footer={edit}>
        <AthleteCard {...this.data} />
        {application && <RankChange application={application} />}
      </AuditPage>
    );
  }
}

/** A change of rank that is waiting or has been refused. */
export class UIAthleteAuthCheck extends Screen<DsportsmanApply> {
  /**
   * Passes the application itself to the edit form, which reads only name, type and number from
   * it.
   */
  render() {
    return <ApplicationPage application={this.data} onRetry={() => showEdit(this.data)} />;
  }
}

/** Applies for another rank. The photo is kept from one opening to the next. */
export class UIAthleteAuthEdit extends Screen<Athlete> {
  @observable private level = NO_LEVEL;
  private readonly photo = new UIAddPhotoItem();

  /**
   * The chosen rank is cleared on every opening, so an earlier choice can't be sent by mistake
   * with the photo that was kept.
   */
  override onLoadCompleted(): void {
    this.level = NO_LEVEL;
  }

  /**
   * Needs a rank and a photo in every case, because the choice here starts at rank 1 and has no
   * rank without a certificate.
   */
  private async submit(): Promise<void> {
    const { level, photo } = this;
    const { type, number } = this.data;
    if (level === NO_LEVEL) return uicenter.createWaitBox('请选择段位');
    if (!photo.photoData) return uicenter.createWaitBox('请上传段位图片');
    // The level was taken when submit began, so moving the choice during the upload does not alter
    // the request. Type and number identify the athlete and come from the data the screen was
    // opened with.
    const edit = (address: string) => DAthleteAuth.editAthleteAuth({ level, type, number, url: legacyEscape(address) });
    if (!(await sendWithPhoto(this, photo.photoData, edit))) return;
    const athlete = await lookUpAthlete(this);
    if (!athlete) return;
    // Both screens were opened with the record from before the change. They go first, so that
    // showAthlete opens the result with the fresh record.
    uicenter.closeIfOpen('AthleteAuthResult', 'AthleteAuthCheck');
    this.close();
    showAthlete(athlete);
  }

  render() {
    const { name, number } = this.data;
    const footer = (
      <>
        <Button name="btn_exit" variant="secondary" onTap={() => this.close()}>
          退出
        </Button>
        <Button name="btn_commit" onTap={() => this.oneAtATime(() => this.submit())}>
          提交
        </Button>
      </>
    );
    return (
      <Page title={TITLE} footer={footer}>
        <AthleteCard name={name} number={number} />
        <Card title="新的段位">
          <LevelChoice lowest={1} value={this.level} onChange={(level) => (this.level = level)} />
        </Card>
        <RankPhoto of={this.photo} />
      </Page>
    );
  }
}

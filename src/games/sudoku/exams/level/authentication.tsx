/*
 * Lets a player claim a level rank and see what became of the claim. The first screen adds the
 * choice of system and rank to the shared upload form, sends both with the holder's details, and
 * then tells the level hall to refresh. The second shows the audit state it is given; after a
 * refusal its button leads back to the form.
 */
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import type { DSudoExamLevelUserInfo } from '#protocol/replies/sudoku-exams.ts';
import { AuditStatus, ERankType, LEVEL_LADDER } from '#protocol/sudoku-exams.ts';
import { ESudoLevelExamRank } from '#protocol/sudoku-kinds.ts';
import { Button } from '#ui/kit/button.tsx';
import { DropDown, RadioGroup } from '#ui/kit/choice.tsx';
import { Card } from '#ui/kit/layout.tsx';
import { opens } from '#ui/opens.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { AuditPage } from '../audit-page.tsx';
import { levelRankName } from '../ranks.tsx';
import { ESudoLevelAuth } from '../requests.ts';
import { type Holder, UICertificateUpload } from '../upload-form.tsx';

const TITLE = '段位认证';
const SYSTEMS = [
  { value: ERankType.WITHIN, name: 'cb_within', label: '境内段位' },
  { value: ERankType.OUTSIDE, name: 'cb_outside', label: '境外段位' },
];

/** Claims a level rank that the player holds from elsewhere. */
export class UISudoExamLevelAuth extends UICertificateUpload {
  protected readonly title = TITLE;
  protected readonly numberLabel = '身份证号码';
  protected readonly needsPhoto = true;
  @observable private area = ERankType.WITHIN;
  @observable private rank = ESudoLevelExamRank.PINK_1;

  /**
   * The parent's own loading comes first; then both choices go back to their defaults.
   */
  override onLoadCompleted(): void {
    super.onLoadCompleted();
    this.chooseSystem(ERankType.WITHIN);
  }

  /**
   * A new system always puts the rank back to PINK_1, so a rank picked under one system is not
   * sent under the other by oversight.
   */
  private chooseSystem(area: ERankType): void {
    this.area = area;
    this.rank = ESudoLevelExamRank.PINK_1;
  }

  /**
   * Both systems offer the same ladder of ranks. Only the labels depend on the area.
   */
  protected heading() {
    const { area } = this;
    return (
      <Card title="已有的段位">
        <RadioGroup label="段位体系" options={SYSTEMS} value={area} onChange={(chosen) => this.chooseSystem(chosen)} />
        <DropDown
          name="box_rank"
          label="段位"
          options={LEVEL_LADDER.map((rank) => ({ value: rank, label: levelRankName({ rank, area }, '带') }))}
          value={this.rank}
          onChange={(rank) => (this.rank = rank)}
        />
      </Card>
    );
  }

  protected send({ idCard, name, pic }: Holder) {
    return ESudoLevelAuth.reqSudoLevelAuth(this.area, idCard, name, this.rank, pic);
  }

  /**
   * The hall answers this event by loading the account again, which brings in the new audit.
   */
  protected onSent(): void {
    Dispatcher.dispatch(UI_EVENT.REFRESH_SUDO_EXAM_LEVEL_HALL);
  }
}

export class UISudoExamLevelAuthState extends QuietScreen<DSudoExamLevelUserInfo> {
  render() {
    const { auditStatus, remarks } = this.data;
    const isRefused = auditStatus === AuditStatus.refused;
    // A refusal closes this page and opens a new claim; in any other state the button only closes
    // it.
    const action = (
      <Button name="btn_action" block onTap={() => this.closeAfter(isRefused ? opens('SudoExamLevelAuth') : undefined)}>
        {isRefused ? '重新认证' : '确定'}
      </Button>
    );
    return <AuditPage title={TITLE} status={auditStatus} reason={remarks && `原因：${remarks}`} footer={action} />;
  }
}

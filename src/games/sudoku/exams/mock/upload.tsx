/*
 * Fills in the shared certificate form for a mock exam rank. The hall passes the rank, send
 * applies for it with the holder's details, and onSent tells the hall to read its permits again.
 */
import { EXAM_EVENT, stageBus } from '#core/events.ts';
import { ComSystemFun } from '#core/text/names.ts';
import { Card, Text } from '#ui/kit/layout.tsx';
import css from '../exams.module.css';
import { examRankName } from '../ranks.tsx';
import { ESudoSimulationToExamine } from '../requests.ts';
import { type Holder, UICertificateUpload } from '../upload-form.tsx';

/** Asks for a rank's suites with the certificate of the rank below. */
export class UISudoExamRank extends UICertificateUpload<{ rank: number }> {
  protected readonly title = '上传等级证书';
  protected readonly numberLabel = '证件号码';
  protected readonly needsPhoto = false;

  protected heading() {
    const { rank } = this.data;
    // The certificate asked for is that of the neighbouring rank from getUpRankStr, not of the
    // rank being applied for.
    const below = examRankName(ComSystemFun.getUpRankStr(rank));
    return (
      <Card>
        <Text name="label_text" class={css.lines} tone="teal">
          {`提示： \n您购买的${examRankName(rank)}模拟题需要上传${below}等级证书。审核通过后方可继续购买。`}
        </Text>
      </Card>
    );
  }

  protected send({ idCard, name, pic }: Holder) {
    return ESudoSimulationToExamine.reqSudokuSimulationToExamine(idCard, name, this.data.rank, pic);
  }

  /**
   * The hall listens for this event on stageBus; without it the tile would keep its old permit.
   */
  protected onSent(): void {
    stageBus.event(EXAM_EVENT.SIMULATION_HALL_REFRESH);
  }
}

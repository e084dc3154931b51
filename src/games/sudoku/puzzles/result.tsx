import { Feather } from 'lucide-preact';
import { formatSeconds } from '#core/time/time.ts';
import { type ResultButton, ResultCard } from '#play/dialogs/result.tsx';
import { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { AnswerBoard } from '../game/answer-board.tsx';
import css from './puzzles.module.css';

export interface SoloResultData {
  /** The puzzle. */
  pgn?: string;
  /** The grid as it stood at the end. */
  submitAnswer?: string;
  isWin?: boolean;
  /** Feathers. */
  awardNum?: number;
  /** Seconds. */
  timeSpent?: number;
  rank?: number;
  /** The play screen, which stays open beneath. */
  gameScene?: { onExitClick(): void };
}

function Figures({ awardNum, timeSpent, rank }: SoloResultData) {
  return (
    <span class={css.figures}>
      {typeof timeSpent === 'number' && <span data-name="box_time">所用时间:{formatSeconds(timeSpent)}</span>}
      {typeof rank === 'number' && <span data-name="box_rank">当前排名:{rank}</span>}
      {!!awardNum && (
        <b class={css.feathers} data-name="box_gift">
          <Feather size={36} aria-label="羽毛" />+{awardNum}
        </b>
      )}
    </span>
  );
}

/** The end of a daily puzzle or a level. The back key only uncovers the board. */
export abstract class SoloResult<Data extends SoloResultData> extends Screen<Data> {
  protected abstract heading(): string;
  /** They stand before the way back. */
  protected abstract buttons(): ResultButton[];

  override bgmType(): BgmType {
    return BgmType.sudoku;
  }

  private onExitClick(): void {
    this.data.gameScene?.onExitClick();
    this.close();
  }

  render() {
    const { pgn = '', submitAnswer = '', isWin = false } = this.data;
    return (
      <ResultCard
        picture={<AnswerBoard isWin={isWin} puzzle={pgn} answer={submitAnswer} marksClash />}
        message={
          <>
            <span class={css.heading} data-name="label_level_name">
              {this.heading()}
            </span>
            {isWin && <Figures {...this.data} />}
          </>
        }
        score={undefined}
        buttons={[...this.buttons(), { name: 'btn_back', text: '返回', onTap: () => this.onExitClick() }]}
      />
    );
  }
}

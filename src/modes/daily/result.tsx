import { ResultAnimation, ResultCard } from '#play/dialogs/result.tsx';
import { GameResult } from '#play/model/result.ts';
import { Screen } from '#ui/screen.ts';
import type { DailyResultData } from './ways.ts';

/** The end of a try. */
export abstract class DailyResult extends Screen<DailyResultData> {
  /** Whether a draw and a void game have pictures of their own, instead of the loss's. */
  protected abstract readonly picturesDraws: boolean;

  render() {
    const { dailyGame, result } = this.data;
    const isWin = result === GameResult.WIN;
    const sure = { name: 'btn_sure', text: '确定', main: isWin, onTap: () => this.closeAfter(() => dailyGame.close()) };
    const again = {
      name: 'btn_replay',
      text: '再试一次',
      main: true,
      onTap: () => dailyGame.rePlay(() => this.close()),
    };
    return (
      <ResultCard
        picture={<ResultAnimation result={isWin || this.picturesDraws ? result : GameResult.LOSS} />}
        message={isWin ? '解题成功' : '解题失败'}
        score={undefined}
        buttons={isWin ? [sure] : [again, sure]}
      />
    );
  }
}

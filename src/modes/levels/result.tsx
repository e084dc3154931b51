import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { formatSeconds } from '#core/time/time.ts';
import { ResultAnimation, type ResultButton, ResultCard } from '#play/dialogs/result.tsx';
import { GameResult } from '#play/model/result.ts';
import { levelCode, wholeLevel } from '#protocol/level-code.ts';
import { Column, Text } from '#ui/kit/layout.tsx';
import { Screen } from '#ui/screen.ts';
import type { Challenge } from './challenge.ts';
import { reqHpData } from './life.tsx';

export interface LevelResultData {
  bigPointCode: string;
  smallPointCode: string;
  isWin?: boolean;
  /** 0 when there is none. */
  nextLevel?: number;
  /** Seconds. */
  passTime?: number;
  rank?: number;
  /** The play screen, which stays open beneath. */
  gameScene?: Pick<Screen, 'close'>;
}

export function TimeAndRank({ isWin, passTime, rank }: LevelResultData) {
  if (!isWin || !passTime || !rank) return null;
  return (
    <Column name="box_type" gap={8}>
      <Text name="label_time" size="l" clip>{`所用时间：${formatSeconds(passTime)}`}</Text>
      <Text name="label_rank" size="l" clip>{`当前排名：${rank}`}</Text>
    </Column>
  );
}

/** The end of a level that has cost a life point: on to the next one, the same again, or back to the map. */
export abstract class LevelResult<Data extends LevelResultData = LevelResultData> extends Screen<Data> {
  protected abstract readonly challenge: Challenge;

  /** Readies what the player comes back to, before this screen and the play screen close. */
  protected prepareReturn(): void {
    void reqHpData(this.challenge.kind);
  }

  /** Without a next level, `offersAgain` leads into the same one. */
  protected buttons(offersAgain: boolean): ResultButton[] {
    const { nextLevel } = this.data;
    const back = { name: 'btn_back', text: '返回', onTap: () => this.onExitClick() };
    const onTap = () => this.oneAtATime(() => this.onNextClick());
    const next = { name: 'btn_next', text: nextLevel ? '下一关' : '再试一次', main: true, onTap };
    return nextLevel || offersAgain ? [next, back] : [back];
  }

  private onExitClick(): void {
    this.prepareReturn();
    Dispatcher.dispatch(UI_EVENT.REFRESH_COM_ENDGAME_HP);
    this.data.gameScene?.close();
    this.close();
  }

  private async onNextClick(): Promise<void> {
    const { bigPointCode, smallPointCode, nextLevel } = this.data;
    const { ok } = await this.busy(reqHpData(this.challenge.kind));
    const code = levelCode(bigPointCode, nextLevel || wholeLevel(smallPointCode));
    if (ok) await this.challenge.open(this, code, () => this.close());
  }

  render() {
    return (
      <ResultCard
        picture={<ResultAnimation result={this.data.isWin ? GameResult.WIN : GameResult.LOSS} />}
        message={TimeAndRank(this.data)}
        score={undefined}
        buttons={this.buttons(!this.data.isWin)}
      />
    );
  }
}

import { observable } from '#engine/observable.ts';
import { CSocket } from '#net/socket/socket.ts';
import { MOST_CANDIDATES, USUAL_CANDIDATES } from '#rules/gobang/opening.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Stepper } from '#ui/kit/field.tsx';
import { Column, Text } from '#ui/kit/layout.tsx';
import { Screen } from '#ui/screen.ts';
import css from './hit-count.module.css';

export interface HitCountData {
  /** The game for which the number is declared. */
  gameId?: string;
  /** The number that the competition has fixed. */
  dot?: number;
  /** The back key does not close it: for a screen that has no way to ask again. */
  insists?: boolean;
  callFun?: (count: number) => void;
}

/** Black declares how many candidates he will offer for the fifth move. */
export class UIGoBangHitCount extends Screen<HitCountData> {
  @observable private count = USUAL_CANDIDATES;

  override onLoadCompleted({ dot }: HitCountData): void {
    this.count = dot || USUAL_CANDIDATES;
  }

  override onBackPress(): void {
    if (!this.data.insists) this.close();
  }

  private confirm(): void {
    const { callFun, gameId } = this.data;
    callFun?.(this.count);
    if (gameId) CSocket.reqHitCount(gameId, this.count);
    this.close();
  }

  render() {
    const { dot } = this.data;
    const confirm = (
      <Button name="btn_confirm" onTap={() => this.confirm()}>
        确定
      </Button>
    );
    return (
      <Dialog title="第五手打点数目" actions={confirm}>
        <Column gap={28}>
          <Text tone="soft" center>
            第五手给出几个落点，由白方留下其中一个
          </Text>
          <Stepper
            name="label_count"
            label="打点数目"
            class={css.count}
            value={this.count}
            min={dot || 1}
            max={dot || MOST_CANDIDATES}
            onChange={(count) => (this.count = count)}
          />
        </Column>
      </Dialog>
    );
  }
}

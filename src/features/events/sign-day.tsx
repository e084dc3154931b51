/*
 * Shows an activity's days as tabs and the chosen day's tasks beneath, each with a prize to claim.
 * Everything drawn comes from load, which runs on opening, on a tab tap and on retry. Since
 * answers may arrive out of order, asked holds the day wanted last and selected the day on show,
 * and the two differ while a request is under way. A claim updates the task in place and then
 * tells the owner through receiveCall.
 */
import { getNumFromCnnum } from '#core/text/numerals.ts';
import { observable } from '#engine/observable.ts';
import { DWorkSignInfo } from '#net/activities/sign-in.ts';
import { arrivedIf, settlingForm } from '#net/http/failure.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { type DayTask, TaskKind, type TaskPrize } from '#protocol/replies/events.ts';
import { RewardPicture } from '#ui/art/rewards.tsx';
import { Button } from '#ui/kit/button.tsx';
import { Card, Row } from '#ui/kit/layout.tsx';
import { Pending } from '#ui/kit/status.tsx';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { type SliderEntry, SliderSelect } from '#ui/widgets/selectors.tsx';
import css from './activity.module.css';
import { celebrate } from './claim-reward.tsx';
import { faultOfDay, hasCollected, prizesOf, skinOf, standingOfDay, withCollected } from './tasks.ts';

/** An activity's day tabs above the tasks of the chosen day. */
export class UIComSignDay {
  @observable datas: readonly SliderEntry<number>[] = [];
  /**
   * Undefined until a first answer has been accepted, and until then render shows the waiting
   * state instead of tabs.
   */
  @observable selected: number | undefined;
  @observable private tasks: readonly DayTask[] = [];
  @observable private failed = false;
  private activityId: Id = '';
  /** Only the answer for the tab tapped last is drawn. */
  private asked: number | undefined;

  constructor(
    private readonly host: Screen<Id>,
    private readonly receiveCall?: () => unknown,
  ) {}

  onLoadCompleted(): void {
    this.datas = [];
    // This also hides the old tasks, so they need no clearing of their own.
    this.selected = undefined;
    void this.load();
  }

  onClickTitle(day: number): void {
    // A tap on the shown tab sends nothing unless another day was asked for since. With 7 shown
    // and 3 pending, tapping 7 must load, or the answer for 3 would replace it.
    if (day !== this.selected || day !== this.asked) void this.load(day);
  }

  /**
   * Without a day the server picks the current one.
   */
  private async load(day?: number): Promise<void> {
    this.asked = day;
    this.failed = false;
    const reply = await this.host.own(DWorkSignInfo.reqSignDay(this.host.data, day));
    // If 3 and then 5 were tapped, the answer for 3 finds asked at 5 and is dropped, failures
    // included.
    if (this.asked !== day) return;
    // False for a failed request, so the message box appears only for data that arrived but is
    // faulty.
    const fault = reply.ok && faultOfDay(reply.data);
    if (fault) uicenter.createWaitBox(fault);
    if (!reply.ok || !reply.data || fault) {
      this.failed = true;
      return;
    }
    // On day 9 of 7, a request for any day but 7 leads to a second one for 7. That one passes the
    // check, so the call repeats once at most.
    const { activityId, currentDay, totalDays, activityEveryTaskDataVOs } = reply.data;
    // Past its end an activity always shows its last day.
    if (currentDay > totalDays && day !== totalDays) return this.load(totalDays);
    this.datas = Array.from({ length: totalDays }, (_, index) => ({
      title: `第${getNumFromCnnum(index + 1)}天`,
      realData: index + 1,
    }));
    this.activityId = activityId;
    // The first load asked for undefined. Setting asked to the real day keeps a tap on the tab
    // already shown from loading it again.
    this.asked = this.selected = day ?? currentDay;
    this.tasks = activityEveryTaskDataVOs;
  }

  private readonly collect = settlingForm(DWorkSignInfo.reqSign, {
    // Reads the selected day again and looks for the prize among its tasks, to learn whether an
    // unclear claim went through.
    readAgain: async (_activityId, _taskId, prizeId) =>
      arrivedIf(await DWorkSignInfo.reqSignDay(this.host.data, this.selected), (day) =>
        hasCollected(day?.activityEveryTaskDataVOs, prizeId),
      ),
  });

  private async claim({ taskId }: DayTask, prize: TaskPrize): Promise<void> {
    // Uses the activity id given with the tasks rather than the host's data.
    const reply = await this.host.busy(this.collect(this.activityId, taskId, prize.prizeId));
    if (!reply.ok) return;
    celebrate({ rewardImg: skinOf(prize), rewardName: `x${prize.prizeQuantity}` });
    this.tasks = withCollected(this.tasks, prize.prizeId);
    // Runs after success only, once the task is marked as collected.
    this.receiveCall?.();
  }

  private renderTask(task: DayTask) {
    // A day's task pays out its first prize, and one without prizes is left out.
    const [prize] = prizesOf(task);
    if (!prize) return null;
    const { progress, collected, claimable } = standingOfDay(task);
    const name = task.taskTypeOf === TaskKind.games ? `进行${getNumFromCnnum(task.games ?? 0)}局对弈` : '登录枰澜平台';
    const reward = (
      <span class={css.reward}>
        <RewardPicture class={css.picture} skin={skinOf(prize)} />
        <b>x{prize.prizeQuantity}</b>
      </span>
    );
    return (
      <Row key={task.taskId} name="task_item" leading={reward} title={name} detail={progress}>
        <Button name="btn_receive" class={css.action} small disabled={!claimable} onTap={() => this.claim(task, prize)}>
          {collected ? '已领取' : '领取'}
        </Button>
      </Row>
    );
  }

  render() {
    // Retrying names no day, so it starts again from the current one.
    const waiting = <Pending failure={this.failed} onRetry={() => this.load()} />;
    return (
      <Card flush name="box_day" class={css.panel}>
        {this.selected === undefined ? (
          waiting
        ) : (
          <>
            <SliderSelect of={this} name="list_day" class={css.tabs} />
            {this.tasks.map((task) => this.renderTask(task))}
          </>
        )}
      </Card>
    );
  }
}

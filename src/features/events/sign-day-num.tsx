/*
 * Draws one card for each login total an activity rewards, and claims its prize. Tasks are loaded
 * for the host's activity, checked as a whole and then drawn from tasks and choices. A card with
 * several prizes lets the player pick one by game and asks for confirmation, while a card with a
 * single prize is claimed at once. A claim marks the prize as collected in tasks, so the card
 * changes without loading again.
 */
import { gameName } from '#core/games.ts';
import { observable } from '#engine/observable.ts';
import { DWorkSignInfo } from '#net/activities/sign-in.ts';
import { arrivedIf, settlingForm } from '#net/http/failure.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { PLAYABLE_KINDS } from '#protocol/kinds.ts';
import { type ActivityTask, RewardType, type TaskPrize } from '#protocol/replies/events.ts';
import { RewardPicture } from '#ui/art/rewards.tsx';
import { Tag } from '#ui/kit/badge.tsx';
import { Tap } from '#ui/kit/button.tsx';
import { DropDown } from '#ui/kit/choice.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Column, Text } from '#ui/kit/layout.tsx';
import { UILayer } from '#ui/layers.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './activity.module.css';
import { celebrate } from './claim-reward.tsx';
import { faultOfCumulative, hasCollected, prizesOf, skinOf, standingOfCumulative, withCollected } from './tasks.ts';

/** The prizes of a choice stand in this order. */
const GAME_CHOICES = PLAYABLE_KINDS.map((kind, value) => ({ value, label: gameName(kind) }));

/** The cards that pay a prize for a number of days logged in. */
export class UIComSignDayNum {
  @observable private tasks: readonly ActivityTask[] = [];
  /** The place of the chosen prize, by task. */
  @observable private choices: Readonly<Record<Id, number>> = {};

  /**
   * The host lends its activity id as data, and its own and busy wrap the requests made here.
   */
  constructor(private readonly host: Screen<Id>) {}

  async onLoadCompleted(): Promise<void> {
    // Emptied before the request, so a failed load or faulty data leaves no cards of an earlier
    // showing.
    this.tasks = [];
    this.choices = {};
    const reply = await this.host.own(DWorkSignInfo.reqSignNum(this.host.data));
    if (!reply.ok) return;
    // One fault rejects the whole set: the player gets the message and no card is drawn.
    const fault = faultOfCumulative(reply.data);
    if (fault) uicenter.createWaitBox(fault);
    else this.tasks = reply.data ?? [];
  }

  /**
   * To settle an unclear claim, the tasks are read again and searched for the prize. The activity
   * id comes from the request's own arguments, so the search stays with the activity claimed for.
   */
  private readonly collect = settlingForm(DWorkSignInfo.reqSign, {
    readAgain: async (activityId, _taskId, prizeId) =>
      arrivedIf(await DWorkSignInfo.reqSignNum(activityId), (tasks) => hasCollected(tasks, prizeId)),
  });

  private async claim({ taskId }: ActivityTask, prize: TaskPrize): Promise<void> {
    const reply = await this.host.busy(this.collect(this.host.data, taskId, prize.prizeId));
    if (!reply.ok) return;
    celebrate({ rewardImg: skinOf(prize), rewardName: prize.prizeName });
    // Done only after a successful reply, since a collected prize disables its card.
    this.tasks = withCollected(this.tasks, prize.prizeId);
  }

  private renderCard(task: ActivityTask) {
    const prizes = prizesOf(task);
    // A task's prizes are alternatives, so one with a receiveStatus settles the card. With
    // statuses 0, 1, 0 this gives 1, and with none collected -1.
    const taken = prizes.findLastIndex(({ receiveStatus }) => receiveStatus);
    // A collected prize overrides the player's pick, so the card shows what was really taken. An
    // untouched card starts at the first prize.
    const choice = taken >= 0 ? taken : (this.choices[task.taskId] ?? 0);
    const prize = prizes[choice];
    // A task without a prize at that place gets no card.
    if (!prize) return null;
    const { progress, collected, claimable } = standingOfCumulative(task);
    const isChoice = prizes.length > 1;
    // Bound to the prize drawn now, so confirming claims the very one named in the question, even
    // if the choice changes later.
    const claim = () => this.claim(task, prize);
    const confirm = () =>
      uicenter.show('UISystemMessage', UILayer.sceneTop, {
        data: { tip: `您确认要领取${GAME_CHOICES[choice]?.label}-${prize.prizeName}吗?`, okCall: claim },
      });
    // Props are told apart by name and other prizes by amount, such as x10 for a quantity of 10.
    const caption = prize.prizeType === RewardType.prop ? prize.prizeName : `x${prize.prizeQuantity}`;
    return (
      <div
        key={task.taskId}
        class={cx(css.card, isChoice && css.choice, claimable && css.claimable)}
        data-name="sign_card"
      >
        <Tap name="btn_card" class={css.face} disabled={!claimable} onTap={isChoice ? confirm : claim}>
          <b>
            累计登录{task.logins}天 <small>{progress}</small>
          </b>
          <RewardPicture class={css.picture} skin={skinOf(prize)} />
          <span>
            {isChoice ? '任选其一（使用期30天）' : caption} {claimable && <Tag tone="cinnabar">领取</Tag>}
            {collected && <Tag>已领取</Tag>}
          </span>
        </Tap>
        {isChoice && (
          <Column gap={8} class={css.chooser}>
            <Text size="s">选择你的棋类</Text>
            <DropDown
              name="combo_game"
              label="选择你的棋类"
              options={GAME_CHOICES.slice(0, prizes.length)}
              value={choice}
              disabled={collected}
              onChange={(place) => (this.choices = { ...this.choices, [task.taskId]: place })}
            />
          </Column>
        )}
      </div>
    );
  }

  render() {
    return <div class={css.cards}>{this.tasks.map((task) => this.renderCard(task))}</div>;
  }
}

/*
 * Holds the small dialogs around the gobang exams: two that redeem a code, one that pays for
 * tries, and the rules. The code dialogs share `CodeBox`, which keeps the input and runs the
 * exchange, while the subclasses give the words, the request and the note. The payment leaves its
 * course to `UITriesPay` and supplies the two requests that it needs. The rules are plain text for
 * the shared rule page.
 */
import type { ComponentChildren } from 'preact';
import { EXAM_EVENT, stageBus } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { UIExamRule } from '#modes/exams/attempt/pages.tsx';
import { type OrderedTries, orderTerms, type TriesTerms, UITriesPay } from '#modes/exams/hall/tries-pay.tsx';
import {
  CGoBangExamineCardExchange,
  CGoBangSimulationInvite,
  EGoBangExamineOrderDetail,
  EGoBangExaminePay,
} from '#modes/exams/services/gobang.ts';
import type { ToldResult } from '#net/http/failure.ts';
import { GOBANG_EXAM_RANKS, gobangGroupWord, LevelStatus } from '#protocol/exams.ts';
import type { DGoBangExamineInfo } from '#protocol/replies/exams.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';

/** Takes a code, and stays open for another. */
abstract class CodeBox<Data> extends QuietScreen<Data> {
  /**
   * `ask` is told when the field is empty, and `button` names the confirming control, which
   * differs between the dialogs.
   */
  protected abstract readonly words: { title: string; code: string; ask: string; button: string };
  @observable private code = '';

  protected abstract send(code: string): Promise<ToldResult>;
  protected abstract note(): ComponentChildren;
  /**
   * Runs after a successful exchange, and does nothing unless a subclass overrides it.
   */
  protected onExchanged(): void {}

  override onLoadCompleted(): void {
    // Starts empty at each load, so no earlier code is left in the field.
    this.code = '';
  }

  private async exchange(): Promise<void> {
    if (!this.code) return uicenter.createWaitBox(this.words.ask);
    // After a failure the code stays in the field, where it can be corrected and sent again.
    if (!(await this.busy(this.send(this.code))).ok) return;
    this.code = '';
    uicenter.createWaitBox('兑换成功');
    this.onExchanged();
  }

  render() {
    const { title, code, button } = this.words;
    // The exchange goes through `oneAtATime`, so that a second tap does not send the code twice
    // while the first is under way.
    const actions = (
      <>
        <Button name="btn_left" variant="secondary" onTap={() => this.close()}>
          关闭
        </Button>
        <Button name={button} onTap={() => this.oneAtATime(() => this.exchange())}>
          兑换
        </Button>
      </>
    );
    return (
      <Dialog title={title} actions={actions}>
        <Text name="label_level" tone="soft" center>
          {this.note()}
        </Text>
        <Field
          name="input_text"
          label={code}
          placeholder={code}
          boxed
          value={this.code}
          onInput={(text) => (this.code = text)}
        />
      </Dialog>
    );
  }
}

export class UIGoBangExamInviteCode extends CodeBox<undefined> {
  protected readonly words = { title: '模拟考核邀请码', code: '邀请码', ask: '请输入邀请码', button: 'btn_right' };

  protected send(code: string) {
    return CGoBangSimulationInvite.reqGobangSimulationInvite(code);
  }

  /**
   * The permission is read on entering the mock exam, so a hall that is already open does not
   * change.
   */
  protected note() {
    return '兑换后重新进入模拟考核即可生效';
  }
}

/**
 * Its data is the state of the exam hall, which the note needs to name the level reached.
 */
export class UIGoBangeExamNum extends CodeBox<DGoBangExamineInfo> {
  protected readonly words = { title: '兑换考核次数', code: '激活码', ask: '请输入激活码', button: 'btn_exchange' };

  protected send(code: string) {
    return CGoBangExamineCardExchange.reqGobangExamineCardExchange(code);
  }

  protected override onExchanged(): void {
    // Lets an open hall fetch its state again and show the new number of tries.
    stageBus.event(EXAM_EVENT.EXAM_HALL_REFRESH);
  }

  protected note() {
    // A reply without a list counts as nothing passed.
    const passed = this.data.data?.filter(({ status }) => status === LevelStatus.passed) ?? [];
    // Takes the passed rank that stands last in `GOBANG_EXAM_RANKS`, whatever the order of the
    // levels in the data. With none passed the result is undefined, and the note says so.
    const best = GOBANG_EXAM_RANKS.findLast((rank) => passed.some((level) => level.rank === rank));
    return `你的当前等级为：${best === undefined ? '无等级' : `${gobangGroupWord(best)}组`}`;
  }
}

/**
 * The order is made before the dialog opens. Paying and confirming both refer to it by
 * `order.code`.
 */
export class UIGoBangExamPay extends UITriesPay<OrderedTries> {
  protected terms(order: OrderedTries): TriesTerms {
    return {
      ...orderTerms(order),
      request: (channel, count) => EGoBangExaminePay.reqGoBangExaminePay(order.code, channel, count),
      // An order counts as paid only when the request succeeds and brings data. An empty or failed
      // reply gives 'unconfirmed', which is not the same as a refused payment.
      async confirm() {
        const detail = await EGoBangExamineOrderDetail.reqGoBangExamineOrderDetail(order.code);
        return detail.ok && detail.data ? 'paid' : 'unconfirmed';
      },
    };
  }
}

export class UIGoBangExamRule extends UIExamRule {
  protected readonly lines = [
    '本次考核共分为习题、实战两部分。',
    '习题部分共有7题，每题10分，共70分。 ',
    '实战部分为人机对弈，共设置30分。获胜将获得全部30分；失败则根据系统计算评定分数。',
    '总分达到70分通过考试。',
    '考核者购买考核次数后，可以在任意时间段进行考核，且只能进行一个级别的考核，如考核失败，需要再次购买考核次数。',
    '注：考核次数一经购买使用，不予退换',
  ];
}

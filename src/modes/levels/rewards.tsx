/*
 * Two dialogs about rewards and notices of the level modes. One shows a level's reward and reloads
 * the player's balance both on its button and on a back press; the other is a general notice with
 * up to three buttons, which shows either an item or a message. Both draw an item with the same
 * component and pass the opener's callbacks to `closeAfter`. A passed level gets to the first
 * dialog through a helper that does nothing when the pass brought no reward.
 */
import { reloadPlayer } from '#net/pay/balance.ts';
import { type DEndgameCheckPointPassPoint, LevelRewardType } from '#protocol/replies/levels.ts';
import { rewardArt } from '#ui/art/rewards.tsx';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { BgmType, UILayer, type uiCreateGroup } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './levels.module.css';

/**
 * A reward type without an entry here is drawn as its bare amount, without a picture.
 */
const PICTURES: Partial<Record<number, { art: string; label: string }>> = {
  [LevelRewardType.gold]: { art: 'hall/img_reward_0.png', label: '金币' },
  [LevelRewardType.hintBags]: { art: 'hall/img_reward_3.png', label: '锦囊' },
  [LevelRewardType.diamonds]: { art: 'hall/img_reward_1.png', label: '钻石' },
};

/**
 * The amount comes as finished text because the dialogs write it differently: 50 is '50' for a
 * level's reward and 'X50' in a notice.
 */
function Reward({ type, amount }: { type: number | undefined; amount: string }) {
  const picture = type === undefined ? undefined : PICTURES[type];
  return (
    <div class={css.reward}>
      {picture && (
        <span role="img" aria-label={picture.label} data-name="img_item">
          {rewardArt(picture.art)}
        </span>
      )}
      <b data-name="label_num">{amount}</b>
    </div>
  );
}

export interface LevelRewardData {
  type: LevelRewardType | undefined;
  /**
   * When undefined, the amount is left blank.
   */
  typeNum: number | undefined;
  /** The level's number. */
  text: string;
  middleBtnText: string;
  /**
   * Run by the button only; a back press skips it.
   */
  sureCallFun?: () => unknown;
}

/** The reward that waits on a level, or that its pass has earned. */
export class UIEndgameIteminfo extends Screen<LevelRewardData> {
  override bgmType(): BgmType {
    return BgmType.cchess;
  }

  /**
   * Overridden so that this way out reloads the balance too.
   */
  override onBackPress(): void {
    this.close();
    reloadPlayer();
  }

  /**
   * Nothing here waits for `closeAfter`, so the reload does not depend on when an asynchronous
   * callback finishes.
   */
  private onSureClick(): void {
    this.closeAfter(this.data.sureCallFun);
    reloadPlayer();
  }

  render() {
    const { type, typeNum, text, middleBtnText } = this.data;
    const confirm = (
      <Button name="btn_sure" onTap={() => this.onSureClick()}>
        {middleBtnText}
      </Button>
    );
    // Unlike the notice, this dialog is given no close button, which leaves the confirm button and
    // the back press as the ways out handled here.
    return (
      <Dialog title={`第${text}关通关奖励`} actions={confirm}>
        <Reward type={type} amount={String(typeNum ?? '')} />
      </Dialog>
    );
  }
}

/** Shows what a pass of that level has earned, if anything. */
export function showPassReward(pass: DEndgameCheckPointPassPoint, text: string, group: uiCreateGroup): void {
  const { rewardType: type, reward: typeNum } = pass;
  // Compared with undefined and null instead of tested for truth, so that a type whose value is 0
  // would still be shown.
  if (type === undefined || type === null) return;
  const data = { type, typeNum, text, middleBtnText: '领取奖励' };
  uicenter.show('EndgameIteminfo', UILayer.dialog, { data, group, tween: false });
}

/** The `type` of a notice that has a message in place of an item. */
export const MESSAGE_NOTICE = 2;

/** A button shows only when it has a text. */
export interface EndgameTipsData {
  type: LevelRewardType.gold | LevelRewardType.hintBags | typeof MESSAGE_NOTICE;
  /**
   * Must be given even for a message, though only an item shows it.
   */
  typeNum: number;
  title: string;
  text?: string;
  leftBtnText?: string;
  middleBtnText?: string;
  rightBtnText?: string;
  /** Written on the right button, unless it is -1. */
  rightBtnNum?: number;
  /**
   * Shared by the middle and the right button, while `cancelCallFun` belongs to the left one. The
   * cross in the corner runs neither.
   */
  sureCallFun?: () => unknown;
  cancelCallFun?: () => unknown;
}

export class UIEndgameTips extends Screen<EndgameTipsData> {
  private renderButtons() {
    // The default of -1 makes an omitted number show nothing, whereas a 0 is still written on the
    // button.
    const { leftBtnText, middleBtnText, rightBtnText, rightBtnNum = -1, sureCallFun, cancelCallFun } = this.data;
    return (
      <>
        {leftBtnText && (
          <Button name="btn_collect" variant="secondary" onTap={() => this.closeAfter(cancelCallFun)}>
            {leftBtnText}
          </Button>
        )}
        {middleBtnText && (
          <Button name="btn_middle" onTap={() => this.closeAfter(sureCallFun)}>
            {middleBtnText}
          </Button>
        )}
        {rightBtnText && (
          <Button name="btn_sure" onTap={() => this.closeAfter(sureCallFun)}>
            {rightBtnText}
            {rightBtnNum !== -1 && <span data-name="label_right_btn">{rightBtnNum}</span>}
          </Button>
        )}
      </>
    );
  }

  render() {
    const { type, typeNum, title, text } = this.data;
    return (
      <Dialog title={title} closeName="btn_cancel" onClose={() => this.close()} actions={this.renderButtons()}>
        {type === MESSAGE_NOTICE ? (
          <Text name="label_content" size="l" center>
            {text}
          </Text>
        ) : (
          <Reward type={type} amount={`X${typeNum}`} />
        )}
      </Dialog>
    );
  }
}

/*
 * Small dialogs that ask or tell one thing about a running or finished game. They keep no state:
 * the words are fixed or come from `data`, and the work is done by callbacks in `data`. A button
 * that acts goes through `closeAfter`, and one that only dismisses calls `close`.
 */
import type { DGameEnd } from '#protocol/game.ts';
import { Question } from '#ui/kit/dialog.tsx';
import { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';

/** These are go's, and bring its music into whichever game opens them. */
abstract class GoQuestion<Data> extends Screen<Data> {
  override bgmType(): BgmType {
    return BgmType.go;
  }
}

export class UISelectorExitWarn extends GoQuestion<{ game: { giveUpCall(): void } }> {
  render() {
    return (
      <Question
        title="退出对局"
        refuse={{ text: '继续对局', onTap: () => this.close() }}
        agree={{ text: '认输退出', onTap: () => this.closeAfter(() => this.data.game.giveUpCall()) }}
      >
        {'对局尚未结束，现在退出将判负。\n确定要退出吗？'}
      </Question>
    );
  }
}

/**
 * `confirmCallBack` is handed over as a bare function, detached from `data`, so it must not rely
 * on `this`.
 */
export class UISelectorGiveUp extends GoQuestion<{ confirmCallBack: () => unknown }> {
  render() {
    return (
      <Question
        title="认输"
        refuse={{ text: '再想想', onTap: () => this.close() }}
        agree={{ onTap: () => this.closeAfter(this.data.confirmCallBack) }}
      >
        确定要认输吗？
      </Question>
    );
  }
}

/** Tells a watcher how the game ended. */
export class UISelectorGameOver extends GoQuestion<{ data: DGameEnd; game: { addFavority(): unknown } }> {
  /**
   * The roles are turned round here: the `refuse` side does the work of saving the game, and
   * `agree` merely closes.
   */
  render() {
    const { data, game } = this.data;
    return (
      <Question
        title="对局结束"
        refuse={{ text: '收藏棋谱', onTap: () => this.closeAfter(() => game.addFavority()) }}
        agree={{ onTap: () => this.close() }}
      >
        {data.rr}
      </Question>
    );
  }
}

/** Its data is the name of the player who has passed. */
export class UIPassNotify extends GoQuestion<string> {
  /**
   * Without `refuse` there is nothing to decide, only a notice to acknowledge.
   */
  render() {
    return (
      <Question agree={{ text: '我知道了', onTap: () => this.close() }}>
        <b data-name="label_name">{this.data}</b> 停一手
      </Question>
    );
  }
}

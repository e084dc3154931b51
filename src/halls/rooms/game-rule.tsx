/*
 * Shows an HTML page of rules in a dialog, fetched once the screen has loaded. Two observed fields
 * carry the state: the fetch writes them, and render picks the page or the pending view from them.
 * A retry from the pending view runs the same fetch again.
 */
import { gameName } from '#core/games.ts';
import { loader } from '#engine/loader.ts';
import { observable } from '#engine/observable.ts';
import { DGame } from '#play/model/game.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Pending } from '#ui/kit/status.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { HtmlText } from '#ui/rich/html-text.tsx';
import css from './rooms.module.css';

export interface GameRuleData {
  type: GameKind;
  /** The page about the hall, in place of the rules of the game. */
  ishall?: boolean;
}

export class UIGameRule extends QuietScreen<GameRuleData> {
  /**
   * Undefined means still loading or failed. An empty text counts as loaded, since render compares
   * with undefined.
   */
  @observable private page: string | undefined;
  @observable private failed = false;

  override onLoadCompleted(): void {
    void this.load();
  }

  private async load(): Promise<void> {
    const { type, ishall } = this.data;
    // With ishall set, the file name gains the prefix hall_ before the game's kind name.
    const path = `html/${ishall ? 'hall_' : ''}${DGame.getGameKindName(type)}.html`;
    // Clearing both fields first takes a retry from the failure view back to waiting.
    this.page = undefined;
    this.failed = false;
    // A failed fetch becomes undefined here, so the next line can tell it from a page.
    this.page = await this.own(loader.text(path).catch(() => undefined));
    this.failed = this.page === undefined;
  }

  render() {
    const { type, ishall } = this.data;
    return (
      <Dialog
        wide
        class={css.rules}
        title={gameName(type) + (ishall ? '玩法说明' : '规则')}
        onClose={() => this.close()}
      >
        {this.page !== undefined && <HtmlText name="panel_content" class={css.page} html={this.page} />}
        {this.page === undefined && <Pending failure={this.failed} onRetry={() => this.load()} />}
      </Dialog>
    );
  }
}

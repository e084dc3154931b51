/*
 * Fetches the instruction of one competition and shows it as converted HTML. One field carries the
 * whole state of the page: undefined while waiting, an empty string when there is nothing to show,
 * and otherwise the markup.
 */
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { Card } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Empty, Loading } from '#ui/kit/status.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { parseHtml } from '#ui/rich/convert.ts';
import { HtmlText } from '#ui/rich/html-text.tsx';
import { uicenter } from '#ui/uicenter.ts';
import css from './texts.module.css';

const TEXT_WIDTH = 622;

/** Its data is the competition's code. */
export class UICompetitionInstructions extends QuietScreen<string> {
  /** Unset until the answer has come. */
  @observable private markup: string | undefined;

  override onLoadCompleted(code: string): void {
    // Back to the waiting state, so that an earlier text doesn't show while the new one loads.
    this.markup = undefined;
    void this.load(code);
  }

  private async load(code: string): Promise<void> {
    const reply = await this.own(LHttpAPI.getMatchInstruction(code));
    const result = reply.ok ? reply.data : undefined;
    // A good reply without data gets this message too; a result whose instruction is empty does
    // not.
    if (!result) uicenter.createWaitBox('获取信息失败');
    // The empty string ends the waiting after a failure as well; undefined would leave the spinner
    // up.
    this.markup = result?.instruction ? parseHtml(result.instruction, TEXT_WIDTH) : '';
  }

  private body() {
    // Has to come before the next test, which undefined would pass too.
    if (this.markup === undefined) return <Loading />;
    if (!this.markup) return <Empty name="box_empty">暂无赛事说明</Empty>;
    return (
      <Card>
        <HtmlText name="label_content" class={css.instructions} html={this.markup} />
      </Card>
    );
  }

  render() {
    return <Page title="赛事说明">{this.body()}</Page>;
  }
}

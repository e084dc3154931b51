/*
 * Collects a player's reason for appealing against a game and sends it with the game's id. The
 * field, the counter and the request share the one `text`, so what is counted is what goes out. A
 * successful reply closes the dialog; a refusal shows the server's message and leaves the text in
 * place for another try.
 */
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { Question } from '#ui/kit/dialog.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './dialogs.module.css';

const MAX_LENGTH = 100;

export class UIAppealBox extends Screen<{ gameId: string }> {
  @observable private text = '';

  override onLoadCompleted(): void {
    this.text = '';
  }

  private async submit(): Promise<void> {
    // `trim` serves only this test: a text of spaces is refused, while " a " is sent with its
    // spaces.
    if (!this.text.trim()) return uicenter.createWaitBox('提交内容不能为空');
    const reply = await this.busy(LHttpAPI.reqCompetitionAppeal(this.data.gameId, this.text));
    uicenter.createWaitBox(reply.ok ? '申诉成功' : reply.msg);
    if (reply.ok) this.close();
  }

  render() {
    return (
      <Question
        title="申诉"
        refuse={{ text: '再想想', onTap: () => this.close() }}
        agree={{ onTap: () => this.submit() }}
      >
        <Field
          name="input_appeal"
          label="申诉理由"
          placeholder="请填写申诉理由。"
          rows={5}
          maxLength={MAX_LENGTH}
          value={this.text}
          onInput={(text) => (this.text = text)}
        />
        <p class={css.counter} data-name="label_number">
          {this.text.length}/{MAX_LENGTH}
        </p>
      </Question>
    );
  }
}

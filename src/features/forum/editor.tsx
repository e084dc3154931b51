import { Smile } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { serverNow } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import { arrivedIf, settling } from '#net/http/failure.ts';
import type { HttpResult } from '#net/http/result.ts';
import type { DBBSPageItem, DBBSReply, EBBSMyself } from '#protocol/replies/forum.ts';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Card } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { EmojiPicker } from '#ui/widgets/emoji-picker.tsx';
import css from './forum.module.css';
import { dateOf } from './parts.tsx';
import { DBBSReplyList, PAGE_SIZE } from './requests.ts';

export interface EditorForm {
  heading: string;
  action: string;
  placeholder: string;
  maxLength: number;
  hasCounter: boolean;
  leaveWarning: string;
}

/** The same words may have been written before. The forum's clock may differ a little from the socket's. */
const CLOCKS_DIFFER_MS = 10_000;
const isOlder = (row: DBBSPageItem | DBBSReply, time: number) =>
  dateOf('createTime' in row ? row.createTime : row.sendTime).getTime() < time - CLOCKS_DIFFER_MS;

/** A text with emoji and a limit, which is left only after a warning. */
export abstract class ForumEditor<Data = undefined> extends Screen<Data> {
  protected abstract readonly form: EditorForm;
  @observable protected text = '';
  @observable private emojiShown = false;
  private deliver = this.newDelivery();

  protected abstract send(): Promise<void>;
  /** The text's request. A post has photos. */
  protected abstract request(photos: string): Promise<HttpResult>;
  /** Where a text that has arrived is listed, and how it is told from the others there. */
  protected abstract readonly ownList: EBBSMyself;
  protected abstract isThis(row: DBBSPageItem | DBBSReply): boolean;
  protected abstract leave(): void;
  protected renderAbove?(): ComponentChildren;
  protected renderBelow?(): ComponentChildren;

  override bgmType() {
    return BgmType.sudoku;
  }

  override onLoadCompleted() {
    this.text = '';
    this.emojiShown = false;
    this.deliver = this.newDelivery();
  }

  override onBackPress() {
    uicenter.askWithin(this, { content: this.form.leaveWarning, rightCallBack: () => this.leave() });
  }

  /** False after a failure, which has been told by then. */
  protected async hasArrived(photos = '') {
    return (await this.busy(this.deliver(photos))).ok;
  }

  /** One for each text. If its answer is lost, the text is looked for among the player's own. */
  private newDelivery() {
    let sentAt = 0;
    const send = (photos: string) => {
      sentAt = serverNow();
      return this.request(photos);
    };
    return settling(send, {
      refused: ({ msg }) => uicenter.createSelectorBox2({ content: msg, isSingle: true }),
      readAgain: async () => {
        const reply = await DBBSReplyList.getBBSReplyList(this.ownList, 1, PAGE_SIZE);
        return arrivedIf(reply, (page) => !!page?.list?.some((row) => this.isThis(row) && !isOlder(row, sentAt)));
      },
    });
  }

  private addEmoji(code: string) {
    if (this.text.length + code.length <= this.form.maxLength) this.text += code;
  }

  render() {
    const { heading, action, placeholder, maxLength, hasCounter } = this.form;
    const toggleEmoji = () => (this.emojiShown = !this.emojiShown);
    const send = (
      <Button name="btn_send" onTap={() => this.oneAtATime(() => this.send())}>
        {action}
      </Button>
    );
    return (
      <Page title={heading} tone="teal" onBack={() => this.onBackPress()} footer={send}>
        <Card class={css.sheet}>
          {this.renderAbove?.()}
          <Field
            name="input_text"
            label="内容"
            rows={6}
            placeholder={placeholder}
            maxLength={maxLength}
            value={this.text}
            onInput={(text) => (this.text = text.slice(0, maxLength))}
          />
          <div class={css.tools}>
            <IconButton name="btn_emoji" icon={Smile} label="表情" selected={this.emojiShown} onTap={toggleEmoji} />
            {hasCounter && <span data-name="label_fontnum">{`${this.text.length}/${maxLength}`}</span>}
          </div>
          {this.emojiShown && (
            // biome-ignore lint/a11y: the emoji button does the same from the keyboard
            <div class={css.emoji} data-name="box_emoji" onClick={toggleEmoji}>
              <EmojiPicker addEmoji={(code) => this.addEmoji(code)} />
            </div>
          )}
          {this.renderBelow?.()}
        </Card>
      </Page>
    );
  }
}

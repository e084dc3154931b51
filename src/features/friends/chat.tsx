import type { ComponentChildren } from 'preact';
import { useLayoutEffect, useRef } from 'preact/hooks';
import { SOCKET_EVENT, stageBus, UI_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { isMissing, tellFailure } from '#net/http/failure.ts';
import { type PrivateMsg, SocketListener } from '#net/messages/chat.ts';
import { CSocket } from '#net/socket/socket.ts';
import { Composer } from '#play/chat/composer.tsx';
import { offerReport } from '#play/chat/report.ts';
import { PRIVATE_CHAT_REPORT } from '#protocol/replies/friends.ts';
import { Button, Tap } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Scrim } from '#ui/kit/dialog.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { Empty, Loading } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { UIRichTextItem } from '#ui/rich/chat-text.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { useDragScroll } from '#ui/widgets/drag.ts';
import { EmojiPicker } from '#ui/widgets/emoji-picker.tsx';
import css from './chat.module.css';
import { collectUnread, findLast, historyWith, remember, sendTo } from './history.ts';
import type { FriendData } from './navigation.ts';

const MAX_TYPED = 140;

/** Scrolls to its end whenever one of `follows` changes. */
function Thread({ follows, children }: { follows: readonly unknown[]; children: ComponentChildren }) {
  const list = useRef<HTMLDivElement>(null);
  useDragScroll(list);
  useLayoutEffect(() => {
    if (list.current) list.current.scrollTop = list.current.scrollHeight;
  }, follows);
  return (
    <div ref={list} class={css.thread} role="log" data-name="list_chat">
      {children}
    </div>
  );
}

/** The conversation with one friend. What the player sends shows when the server pushes it back. */
export class UIChatMessage extends Screen<FriendData> {
  @observable private messages: readonly PrivateMsg[] = [];
  @observable private unread: 'loading' | 'collected' | 'failed' = 'loading';
  /** The ids of the messages that have been reported. */
  @observable private reportMsg: readonly string[] = [];
  /** The place of the message that may be reported. A conversation only grows at its end. */
  @observable private picked: number | undefined = undefined;
  @observable private draft = '';
  /** A text whose sending was never answered. It stands in the draft again, unless it turns out to have arrived. */
  private unanswered: string | undefined;
  @observable private emojiShown = false;

  override onLoadCompleted({ playerId }: FriendData): void {
    this.messages = historyWith(playerId);
    this.reportMsg = [];
    this.picked = undefined;
    this.draft = '';
    this.unanswered = undefined;
    this.emojiShown = false;
    this.watch(() => SocketListener.newPrivateMsg, this.onMessage, { skipFirst: true });
    // Nothing is pushed while the socket is down.
    this.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, async () => {
      await this.catchUp();
      await this.takeLast();
    });
    void this.catchUp();
    void this.loadReportIds();
  }

  override onBackPress(): void {
    this.closeAfter(this.data.backFun);
  }

  private async catchUp(): Promise<void> {
    this.unread = 'loading';
    const reply = await this.own(collectUnread(this.data.playerId));
    this.unread = reply.ok ? 'collected' : 'failed';
    this.showHistory();
    if (!reply.ok) tellFailure(reply);
    // Only now that they are stored: a lost answer is asked for again.
    else if (reply.data.length > 0) void this.markRead();
  }

  private async markRead(): Promise<void> {
    await LHttpAPI.setMsgRead(this.data.playerId);
    stageBus.event(UI_EVENT.FRIEND_MSG_READ);
  }

  private showHistory(): void {
    this.messages = historyWith(this.data.playerId);
  }

  private async loadReportIds(): Promise<void> {
    const reply = await this.own(LHttpAPI.getReportMsg(this.data.playerId));
    if (reply.ok) this.reportMsg = (reply.data ?? []).map(String);
    else tellFailure(reply);
  }

  private async onMessage(message: PrivateMsg | undefined): Promise<void> {
    const { playerId } = this.data;
    if (message?.keyId !== playerId) return;
    this.take(message);
    // Marking it read marks the whole conversation: the older messages, so these are fetched first, and an answer that is
    // still on its way, which the player's own line must not do.
    if (this.unread !== 'collected') await this.catchUp();
    else if (message.id !== DUser.playerId) void this.markRead();
  }

  private take(message: PrivateMsg): void {
    remember(message);
    this.showHistory();
    const { unanswered } = this;
    if (!unanswered || message.id !== DUser.playerId || message.content !== unanswered) return;
    this.unanswered = undefined;
    if (this.draft.startsWith(unanswered)) this.draft = this.draft.slice(unanswered.length);
  }

  /** Its push may be lost, and a friend's be marked read with the one before it. */
  private async takeLast(): Promise<void> {
    const message = await this.own(findLast(this.data.playerId));
    if (message) this.take(message);
  }

  private async send(): Promise<void> {
    if (!this.draft) return uicenter.createWaitBox('请输入要说的话');
    if (this.unanswered) await this.takeLast();
    const text = this.draft;
    if (!text) return;
    this.draft = '';
    const { length } = this.messages;
    const reply = await this.own(sendTo(this.data.playerId, text));
    this.showHistory();
    // Its own push has shown that it arrived, even if the answer was lost.
    const isOwn = ({ id, content }: PrivateMsg) => id === DUser.playerId && content === text;
    if (reply.ok || this.messages.slice(length).some(isOwn)) return;
    this.draft = text + this.draft;
    tellFailure(reply);
    if (!isMissing(reply)) return;
    this.unanswered = text;
    void this.takeLast();
  }

  private addEmoji(code: string): void {
    this.draft += code;
  }

  private toogleReport(place: number): void {
    this.picked = place === this.picked ? undefined : place;
  }

  private isReported({ msgId }: PrivateMsg): boolean {
    return this.reportMsg.includes(String(msgId));
  }

  private report(message: PrivateMsg): void {
    this.picked = undefined;
    offerReport(this, UILayer.sceneTop, PRIVATE_CHAT_REPORT, this.isReported(message) ? undefined : message.msgId, () =>
      this.loadReportIds(),
    );
  }

  private renderMessage(message: PrivateMsg, place: number) {
    const reported = this.isReported(message);
    return (
      <div key={place} class={cx(css.message, message.id === DUser.playerId && css.own)} data-name="ChatMessageItem">
        <Avatar src={message.avatar} nickName={message.nickName} size={80} />
        <div class={css.said}>
          <Tap
            name="btn_bubble"
            class={cx(css.bubble, reported && css.reported)}
            onTap={() => this.toogleReport(place)}
          >
            <UIRichTextItem
              name="label_content"
              text={reported ? '该内容已被举报' : message.content}
              boxWidth={450}
              fontSize={28}
            />
          </Tap>
          {place === this.picked && (
            <Button name="btn_report" class={css.report} small onTap={() => this.report(message)}>
              举报
            </Button>
          )}
        </div>
      </div>
    );
  }

  render() {
    const { messages, emojiShown } = this;
    return (
      <Page title="聊天" onBack={() => this.onBackPress()} bare>
        <Thread follows={[messages.length, emojiShown, this.data]}>
          {messages.map((message, place) => this.renderMessage(message, place))}
          {messages.length === 0 && (this.unread === 'loading' ? <Loading /> : <Empty>打个招呼吧</Empty>)}
        </Thread>
        <div class={css.foot}>
          <Composer
            draft={this.draft}
            maxLength={MAX_TYPED}
            emojiShown={emojiShown}
            onInput={(text) => (this.draft = text)}
            onEmoji={() => (this.emojiShown = !emojiShown)}
            onSend={() => this.send()}
          />
          {emojiShown && <EmojiPicker addEmoji={(code) => this.addEmoji(code)} />}
        </div>
        {this.picked !== undefined && <Scrim clear onTap={() => (this.picked = undefined)} />}
      </Page>
    );
  }
}

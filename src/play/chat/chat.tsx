/*
 * Shows a game's chat in a sheet and sends what the player types or picks. Opening it requests the
 * history and starts listening for pushed lines; both end in one array, matched by msgId. A sent
 * line is not added by hand but arrives like anybody else's. Rows, tab, draft and chosen row are
 * observable state here, while the list and the composer only display them and call back.
 */
import { SOCKET_EVENT, stageBus, UI_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { type PublicMsg, SocketListener } from '#net/messages/chat.ts';
import { CSocket } from '#net/socket/socket.ts';
import { ChatType, GAME_CHAT_REPORT, MAX_CHAT_LENGTH, MsgType } from '#protocol/chat.ts';
import { Tap } from '#ui/kit/button.tsx';
import { type Option, Tabs } from '#ui/kit/choice.tsx';
import { Sheet } from '#ui/kit/dialog.tsx';
import { Empty, Failed, Loading } from '#ui/kit/status.tsx';
import { EAnimType, UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { EmojiPicker } from '#ui/widgets/emoji-picker.tsx';
import css from './chat.module.css';
import { ChatList } from './chat-list.tsx';
import { type ChatRow, rowOfRecord } from './chat-row.ts';
import { Composer } from './composer.tsx';
import { offerReport } from './report.ts';
import { sayInGame } from './say.ts';

type ChatTab = 'chat' | 'fastChat';

const TABS: readonly Option<ChatTab>[] = [
  { value: 'chat', label: '聊天', name: 'btn_chat' },
  { value: 'fastChat', label: '快捷语', name: 'btn_fast_chat' },
];

const PHRASES = [
  '棋友你好，很高兴和你一起下棋！',
  '快点吧，我等到花儿都谢了！',
  '不要走，决战到天亮！',
  '你的棋下得也太厉害了！',
  '冲动是魔鬼，冷静！',
  '交个朋友吧，以后一起下棋！',
];

/** The chat of one game: its history, then what is pushed while the panel is open. */
export class UIChat extends Screen<{ gameId: string | undefined }> {
  /**
   * Replaced as a whole with each change, as ChatList scrolls only when it gets a new array.
   */
  @observable private msgs: readonly ChatRow[] = [];
  @observable private history: 'loading' | 'loaded' | 'failed' = 'loading';
  @observable private tab: ChatTab = 'chat';
  @observable private draft = '';
  @observable private emojiShown = false;
  @observable private chosen: ChatRow | undefined = undefined;
  private gameId = '';

  override onLoadCompleted({ gameId = '' }: UIChat['data']): void {
    // Opened again for the same game, the panel still has its lines and its unsent draft. Another
    // game must not inherit either.
    if (gameId !== this.gameId) {
      this.gameId = gameId;
      this.msgs = [];
      this.draft = '';
    }
    this.tab = 'chat';
    this.emojiShown = false;
    this.chosen = undefined;
    // Without a game id nothing is requested, and this shows the empty notice instead of an
    // endless loader. With one, reqChatHistory sets 'loading' at once.
    this.history = 'loaded';
    // Skips the message already there on opening, so that only later ones are added.
    this.watch(() => SocketListener.newPublicMsg, this.onMsg, { skipFirst: true });
    this.listen(stageBus, UI_EVENT.TRY_GAME, this.closeChatClick);
    if (!gameId) return;
    void this.reqChatHistory();
    // What was said while the line was down is not pushed again.
    this.listen(CSocket, SOCKET_EVENT.LOGIN_SUCCESS, () => this.reqChatHistory());
  }

  private async reqChatHistory(): Promise<void> {
    this.history = 'loading';
    // Marks where the lines pushed during the request begin. With 3 lines now and 5 at the reply,
    // only the last two are compared with the history; it replaces the first three.
    const known = this.msgs.length;
    const reply = await this.own(LHttpAPI.reqGameChat(this.gameId, ChatType.PUBLIC));
    this.history = reply.ok ? 'loaded' : 'failed';
    if (!reply.ok) return tellFailure(reply);
    // The reply comes newest first, the list reads oldest first. map has made a new array, so
    // reversing leaves the reply's data as it was.
    const rows = (reply.data ?? []).map(rowOfRecord).reverse();
    // A line pushed meanwhile may be newer than the history.
    const newer = this.msgs.slice(known).filter(({ msgId }) => !rows.some((row) => row.msgId === msgId));
    this.msgs = [...rows, ...newer];
  }

  private onMsg(message: PublicMsg | undefined): void {
    // An undefined message stops here too, since gameId is always a string.
    if (message?.groupId !== this.gameId) return;
    // The same line may be pushed after the history has brought it. One without an id cannot be
    // compared and is always added.
    if (!message.msgId || !this.msgs.some(({ msgId }) => msgId === message.msgId)) this.msgs = [...this.msgs, message];
  }

  private closeChatClick(): void {
    this.closeAnimated(EAnimType.bottom);
  }

  private onSend(text: string): Promise<boolean> {
    // Taken before sending, so that an earlier line with the same words is not mistaken for this
    // one when sayInGame searches the history after a lost answer.
    const known = new Set(this.msgs.map(({ msgId }) => msgId));
    return sayInGame(
      this.gameId,
      { ct: text, t: MsgType.TEXT, r: 'chat' },
      ({ id, msgId, content }) => id === DUser.playerId && content === text && !known.has(msgId),
    );
  }

  private async onSendClick(): Promise<void> {
    const { draft, gameId } = this;
    if (!draft) return uicenter.createWaitBox('请输入想说的话！');
    // Emptied before the wait, so he can type the next line. If 'ab' fails while he has typed
    // 'cd', the draft becomes 'abcd'.
    this.draft = '';
    const arrived = await this.onSend(draft);
    // The panel may have been closed meanwhile: it keeps its draft until another game.
    if (!arrived && gameId === this.gameId) this.draft = draft + this.draft;
  }

  /**
   * Leaves the draft alone. A phrase that fails is not put back anywhere; sayInGame tells him.
   */
  private onFastSendClick(phrase: string): void {
    this.tab = 'chat';
    void this.onSend(phrase);
  }

  private addEmoji(code: string): void {
    this.emojiShown = false;
    // A code goes in whole or not at all, as half of one would be plain text. With a limit of 50,
    // a code of 4 no longer fits after 48 characters.
    if (this.draft.length + code.length <= MAX_CHAT_LENGTH) this.draft += code;
  }

  private onReportClick(): void {
    // The id is read before the choice is cleared, so the open question keeps its message.
    offerReport(this, UILayer.dialog, GAME_CHAT_REPORT, this.chosen?.msgId);
    this.chosen = undefined;
  }

  private renderMessages() {
    // Lines come before the state of the request: a reload after a reconnect, or its failure, does
    // not hide what is already there.
    if (this.msgs.length > 0) {
      return (
        <ChatList
          rows={this.msgs}
          chosen={this.chosen}
          onChoose={(row) => (this.chosen = row === this.chosen ? undefined : row)}
          onReport={() => this.onReportClick()}
        />
      );
    }
    if (this.history === 'loading') return <Loading />;
    return this.history === 'failed' ? <Failed onRetry={() => this.reqChatHistory()} /> : <Empty>还没有人说话</Empty>;
  }

  private renderPhrases() {
    return (
      <div class={css.list} data-name="list_fast_chat">
        {PHRASES.map((phrase) => (
          <Tap key={phrase} name="FastChat_Item" class={css.phrase} onTap={() => this.onFastSendClick(phrase)}>
            {phrase}
          </Tap>
        ))}
      </div>
    );
  }

  render() {
    return (
      <Sheet onClose={() => this.closeChatClick()}>
        <Tabs class={css.tabs} variant="pills" options={TABS} value={this.tab} onChange={(tab) => (this.tab = tab)} />
        <div class={css.body}>
          {this.tab === 'chat' ? this.renderMessages() : this.renderPhrases()}
          {this.emojiShown && <EmojiPicker class={css.emoji} addEmoji={(code) => this.addEmoji(code)} />}
        </div>
        <Composer
          draft={this.draft}
          maxLength={MAX_CHAT_LENGTH}
          emojiShown={this.emojiShown}
          onInput={(text) => (this.draft = text)}
          onEmoji={() => (this.emojiShown = !this.emojiShown)}
          onSend={() => this.onSendClick()}
        />
      </Sheet>
    );
  }
}

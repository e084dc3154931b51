/*
 * Shows the friend requests above the conversations, and lets the player answer the former and
 * open the latter. The two lists are loaded one after the other, and each is shown as soon as it
 * arrives. Afterwards only the conversations are followed, through the private message operation
 * and the read event. Local changes, such as an answered request or a cleared unread count, put a
 * changed copy of the array in the field instead of editing a row in place.
 */
import { stageBus, UI_EVENT } from '#core/events.ts';
import { dateTimeText, plDate } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { isMissing, tellFailure } from '#net/http/failure.ts';
import { follow } from '#net/socket/told-once.ts';
import { GameOp } from '#protocol/operations.ts';
import { Badge } from '#ui/kit/badge.tsx';
import { Button } from '#ui/kit/button.tsx';
import { Card, Line, Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { Empty, Failed, Loading } from '#ui/kit/status.tsx';
import { chatStringTransSingleHtml } from '#ui/rich/chat.ts';
import { HtmlText } from '#ui/rich/html-text.tsx';
import { Screen } from '#ui/screen.ts';
import css from './friends.module.css';
import { otherParty } from './history.ts';
import { type AddingData, openChat } from './navigation.ts';
import { PlayerRow } from './player-row.tsx';
import { Answer, FriendsApply, FriendsMsg } from './records.ts';

/**
 * The preview is not the raw content but the HTML that chatStringTransSingleHtml makes of it. The
 * unread count sits on the corner of the picture.
 */
function FriendsMsgItem({ conversation, onTap }: { conversation: FriendsMsg; onTap: () => unknown }) {
  const { avatar, nickName, content, createTime, count } = conversation;
  const title = (
    <Line gap={16} justify="space-between">
      <Text clip>{nickName}</Text>
      <time class={css.time}>{dateTimeText(new plDate(createTime))}</time>
    </Line>
  );
  const picture = (
    <span class={css.badged}>
      <Avatar src={avatar} nickName={nickName} />
      <Badge value={count} corner />
    </span>
  );
  const preview = <HtmlText name="label_preview" class={css.preview} html={chatStringTransSingleHtml(content)} />;
  return <Row name="FriendsMsgItem" leading={picture} title={title} detail={preview} arrow={false} onTap={onTap} />;
}

/** The friend requests that wait for an answer, above the player's conversations. */
export class UIFriendsAdd extends Screen<AddingData> {
  @observable private requests: readonly FriendsApply[] = [];
  @observable private conversations: readonly FriendsMsg[] = [];
  @observable private state: 'loading' | 'loaded' | 'failed' = 'loading';

  override onLoadCompleted(): void {
    this.requests = [];
    this.conversations = [];
    void this.load();
    // The function that follow returns also listens for FRIEND_MSG_READ, so one handler serves
    // both causes of a refresh.
    const read = follow(
      this,
      [GameOp.PRIVATE_MSG],
      () => LHttpAPI.getFriendsMsgList(),
      (reply) => {
        // A failed refresh keeps the conversations that are on show. This asks the API directly,
        // not through the loader in records, so a null list has to be turned into an empty one
        // here.
        if (reply.ok) this.conversations = reply.data ?? [];
      },
    );
    this.listen(stageBus, UI_EVENT.FRIEND_MSG_READ, read);
  }

  /**
   * One failure does not stop the other request, and each is told on its own. The state is loaded
   * only when both succeed. With two requests received and the conversations failed, the state is
   * failed, yet render still shows the two rows, because it looks at the state only when both
   * lists are empty.
   */
  private async load(): Promise<void> {
    // Set again here for the retry, so that the loading view takes the place of the failed one.
    this.state = 'loading';
    const requests = await this.own(FriendsApply.getFriendsApply());
    if (requests.ok) this.requests = requests.data;
    else tellFailure(requests);
    const conversations = await this.own(FriendsMsg.getFriendMsgList());
    if (conversations.ok) this.conversations = conversations.data;
    else tellFailure(conversations);
    this.state = requests.ok && conversations.ok ? 'loaded' : 'failed';
  }

  /**
   * An answered request stays in its place: only its isAccept changes, and renderRequest then
   * shows a text where the buttons were.
   */
  private async answer({ playerId }: FriendsApply, isAccept: Answer): Promise<void> {
    const accepted = isAccept === Answer.accepted;
    const reply = await this.busy(
      accepted ? LHttpAPI.saveFriendWithID(playerId) : LHttpAPI.refuseFriendWithID(playerId),
    );
    if (!reply.ok) {
      tellFailure(reply);
      // Other failures end here and leave the row pending, so the player can answer again. When
      // isMissing holds, the lists are loaded anew instead.
      if (!isMissing(reply)) return;
      void this.load();
    } else {
      // Rows are matched by player and not by identity, since a load may have replaced the objects
      // while the reply was awaited.
      this.requests = this.requests.map((row) => (row.playerId === playerId ? { ...row, isAccept } : row));
    }
    // Reached after a success and after a missing request alike, so the opener also refreshes its
    // friends in the second case.
    if (accepted) this.data?.onAdded();
  }

  private open(conversation: FriendsMsg): void {
    // The last message may have been sent by either side, so otherParty picks the friend. If a ban
    // keeps the chat shut, the unread count stays as it is.
    if (!openChat({ playerId: otherParty(conversation) })) return;
    this.conversations = this.conversations.map((row) => (row === conversation ? { ...row, count: 0 } : row));
  }

  private renderRequest(request: FriendsApply) {
    return (
      <PlayerRow key={request.playerId} name="FriendsAddItem" player={request} showsGame={false}>
        {request.isAccept === Answer.pending ? (
          <>
            <Button name="btn_refuse" variant="secondary" small onTap={() => this.answer(request, Answer.refused)}>
              拒绝
            </Button>
            <Button name="btn_accept" small onTap={() => this.answer(request, Answer.accepted)}>
              接受
            </Button>
          </>
        ) : (
          <Text tone="soft">{request.isAccept === Answer.accepted ? '已接受' : '已拒绝'}</Text>
        )}
      </PlayerRow>
    );
  }

  /**
   * Called only when both lists are empty, so the empty text needs a load in which both requests
   * succeeded.
   */
  private renderNothing() {
    if (this.state === 'loading') return <Loading />;
    return this.state === 'failed' ? <Failed onRetry={() => this.load()} /> : <Empty>暂无消息</Empty>;
  }

  render() {
    const { requests, conversations } = this;
    return (
      <Page title="我的消息">
        {requests.length > 0 && (
          <Card title="好友申请" flush>
            <div class={css.requests}>{requests.map((request) => this.renderRequest(request))}</div>
          </Card>
        )}
        {conversations.length > 0 && (
          <Card title="聊天消息" flush>
            {conversations.map((row) => (
              <FriendsMsgItem key={row.id} conversation={row} onTap={() => this.open(row)} />
            ))}
          </Card>
        )}
        {requests.length + conversations.length === 0 && this.renderNothing()}
      </Page>
    );
  }
}

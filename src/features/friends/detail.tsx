/*
 * Shows a friend's profile with a row of results per game, and offers to message or delete him.
 * The profile is loaded on opening and again on retry; one field holds either the state of that
 * request or the detail itself, and renderDetail() chooses the view from it. The footer needs just
 * the player's id, so its buttons are there even while the profile loads or after it failed. A
 * confirmed deletion closes the screen.
 */
import { GAMES } from '#core/games.ts';
import { GameUtils } from '#core/text/game-text.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { arrivedIf, settlingEach, tellFailure } from '#net/http/failure.ts';
import { isPlayableKind } from '#protocol/kinds.ts';
import { type FriendDetail, LEVEL_FIELDS, type PlayedGame } from '#protocol/replies/friends.ts';
import { Emblem } from '#ui/art/emblems.tsx';
import { Button } from '#ui/kit/button.tsx';
import { Column, Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { Empty, Failed, Loading } from '#ui/kit/status.tsx';
import { Screen } from '#ui/screen.ts';
import css from './friends.module.css';
import { type FriendData, openChat } from './navigation.ts';

function Figure({ label, value }: { label: string; value: string | number }) {
  return (
    <Column class={css.figure} align="center">
      <Text size="l" bold>
        {value}
      </Text>
      <Text size="s" tone="soft">
        {label}
      </Text>
    </Column>
  );
}

function FriendDetailItem({ game }: { game: PlayedGame }) {
  // The defaults apply only to fields that are undefined, so a real 0 games is shown as 0 and a
  // missing win rate as dashes.
  const { type, competitionTotalGame = 0, competitionWinRate = '--' } = game;
  // Takes the first field in the order of LEVEL_FIELDS that has a value; empty strings and 0 are
  // skipped. With none filled, the row has no level.
  const level = LEVEL_FIELDS.map((field) => game[field]).find(Boolean);
  // The check must come before GAMES is read, as a record may be of a kind that is not playable.
  // Such a row is shown without an emblem.
  const emblem = isPlayableKind(type) && (
    <span class={css.emblem} style={{ background: `var(--${GAMES[type].key})` }}>
      <Emblem kind={type} size={64} />
    </span>
  );
  return (
    <Row name="FriendDetailItem" card leading={emblem} title={GameUtils.getChGameNameByKind(type)} detail={level}>
      <Figure label="对局" value={competitionTotalGame} />
      <Figure label="胜率" value={competitionWinRate} />
    </Row>
  );
}

/**
 * Whether a deletion took effect can be read back from the friend list: it did if no entry has
 * this player's id. A list that is absent counts as having no such entry.
 */
const deleteFriend = settlingEach(LHttpAPI.friendDelete_API, {
  readAgain: async (playerId) =>
    arrivedIf(
      await LHttpAPI.getFriendList_API(),
      (friends) => !friends?.list?.some((friend) => friend.playerId === playerId),
    ),
});

export class UIFriendsDetail extends Screen<FriendData> {
  @observable private detail: FriendDetail | 'loading' | 'failed' = 'loading';

  override onLoadCompleted(): void {
    void this.load();
  }

  private async load(): Promise<void> {
    // Set again on each load, so a retry replaces the failure view with the loading view.
    this.detail = 'loading';
    const reply = await this.own(LHttpAPI.getFriendDetail(this.data.playerId));
    this.detail = reply.ok ? reply.data : 'failed';
    if (!reply.ok) tellFailure(reply);
  }

  private async deleteFriend(): Promise<void> {
    // The plain name is the constant above, not this method. The screen closes only on success;
    // otherwise it stays open with the profile as it was.
    if ((await this.busy(deleteFriend(this.data.playerId))).ok) this.closeAfter(this.data.backFun);
  }

  private renderDetail() {
    // Both text states have to be ruled out first; after that the field can only be the loaded
    // detail.
    if (this.detail === 'loading') return <Loading />;
    if (this.detail === 'failed') return <Failed onRetry={() => this.load()} />;
    const { base } = this.detail;
    const playerInfoList = this.detail.playerInfoList ?? [];
    return (
      <>
        <Column class={css.portrait} align="center" gap={6}>
          <Avatar src={base.avatar} nickName={base.nickName} size={160} />
          <Text name="label_name" size="xl" bold clip>
            {base.nickName}
          </Text>
          <Text name="label_id" tone="soft">{`ID:${base.uid}`}</Text>
        </Column>
        {playerInfoList.map((game) => (
          <FriendDetailItem key={game.type} game={game} />
        ))}
        {playerInfoList.length === 0 && <Empty>还没有对局记录</Empty>}
      </>
    );
  }

  render() {
    const footer = (
      <>
        <Button name="btn_delete" variant="secondary" onTap={() => this.deleteFriend()}>
          删除好友
        </Button>
        <Button name="btn_message" onTap={() => openChat({ playerId: this.data.playerId })}>
          发消息
        </Button>
      </>
    );
    return (
      <Page title="好友信息" footer={footer}>
        {this.renderDetail()}
      </Page>
    );
  }
}

import type { ComponentChildren } from 'preact';
import { DNetCfg } from '#core/config/config.ts';
import { hear } from '#net/socket/hear.ts';
import { answerTo, hasLeft } from '#net/socket/said.ts';
import type { RoomCreatedData } from '#play/online/dialogs.ts';
import { leaveRoom } from '#play/online/left-rooms.ts';
import { seekOwnGame } from '#play/online/own-game.ts';
import { CGameMgr } from '#play/router.ts';
import { GameKind, isPlayableKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Spinner } from '#ui/kit/status.tsx';
import { GAME_GROUPS, UILayer } from '#ui/layers.ts';
import type { ScreenName } from '#ui/registry.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { isEdition } from '../frame/editions.ts';
import { RoomCode } from './room-code.tsx';
import css from './rooms.module.css';

/** By then a dead socket has been found out, and replaced. */
const DEAD_SOCKET_MS = 20_000;

/** What the creator of a friend room sees until somebody joins. It goes when the server has deleted the room. */
export class RoomCreated<Data extends RoomCreatedData = RoomCreatedData> extends Screen<Data> {
  protected readonly shareTitle: string = '【枰澜平台】我在枰澜邀请你对局，不要让我等太久哦';
  /** The screens on which the room was set up. A challenge to a friend closes them. */
  protected readonly setupScreens: readonly ScreenName[] = [];

  override onLoadCompleted({ friendId, gameId, gameKind }: Data): void {
    if (friendId) for (const name of this.setupScreens) uicenter.removeUI(name);
    hear(this, GameOp.DEL, (_, { group_id }, kind) => {
      const isOwnKind = kind === gameKind || kind === GameKind.unknown;
      if (!isOwnKind || (group_id && group_id !== gameId)) return;
      const isOwnWish = hasLeft(gameId);
      this.closeRoom();
      // The server gives a room up when its creator's competition game begins.
      if (!isOwnWish) void seekOwnGame();
    });
  }

  override onBackPress(): void {
    this.dismiss();
  }

  protected dismiss(): void {
    leaveRoom(this.data.gameId, this.data.gameKind);
  }

  protected closeRoom(): void {
    const { gameKind } = this.data;
    if (isPlayableKind(gameKind)) uicenter.clearGroup(GAME_GROUPS[gameKind]);
  }

  /** The room's terms, under its number. */
  protected terms(): ComponentChildren {
    return null;
  }

  private share(): void {
    const { gameId, gameKind, roomCode } = this.data;
    const url = DNetCfg.get_Url_Share_InviteGame(gameId, gameKind, roomCode);
    uicenter.show('ShareBottom', UILayer.guideMask, { data: { url, title: this.shareTitle, desc: ' ' } });
    // The sheet would cover the game that begins meanwhile.
    this.onRelease(() => uicenter.closeIfOpen('ShareBottom'));
  }

  private readonly inviteAgain = async (friendId: string): Promise<void> => {
    const { gameKind, gameId } = this.data;
    const requestId = await this.own(CGameMgr.inviteAgain(gameKind, gameId, friendId));
    if (requestId === undefined) return;
    uicenter.createWaitBox(requestId ? '已发送邀请' : '网络连接失败，请稍后再试');
    if (!requestId) return;
    // It need not be answered. A login meanwhile shows that the socket was dead.
    const isOver = this.delay(DEAD_SOCKET_MS).then(() => true);
    const isHeard = await this.own(Promise.race([answerTo(GameOp.FIGHT_INVITE, requestId), isOver]));
    if (!isHeard) void this.oneAtATime(() => this.inviteAgain(friendId));
  };

  render() {
    const { friendId, roomCode } = this.data;
    const invite = friendId ? (
      <Button name="btn_invite_again" onTap={() => this.inviteAgain(friendId)}>
        再次邀请
      </Button>
    ) : (
      <Button name="btn_invite" onTap={() => this.share()}>
        邀请好友
      </Button>
    );
    const actions = (
      <>
        <Button name={friendId ? 'btn_wait_dismiss' : 'btn_dismiss'} variant="secondary" onTap={() => this.dismiss()}>
          解散房间
        </Button>
        {!isEdition('partner') && invite}
      </>
    );
    return (
      <Dialog title={friendId ? '已发出邀请' : '房间创建成功'} actions={actions}>
        <div class={css.room} data-name={friendId ? 'box_wait' : 'box_create'}>
          {friendId ? <Spinner size={96} /> : <RoomCode code={roomCode} />}
          {this.terms()}
          <p class={css.note}>{friendId ? '正在等待好友接受邀请…' : '把房间号告诉好友，对方加入后即可开局'}</p>
        </div>
      </Dialog>
    );
  }
}

/** The dialog of no game in particular. It does not wait for the server to delete the room. */
export class UICreateGameSuccess<Data extends RoomCreatedData = RoomCreatedData> extends RoomCreated<Data> {
  protected override readonly shareTitle = '【枰澜】我在枰澜邀请你对局，不要让我等太久哦';

  protected override dismiss(): void {
    super.dismiss();
    this.closeRoom();
  }
}

/*
 * Shows a seated player the rules of the coming game, who is ready, and the buttons to start,
 * choose a book or invite somebody. It keeps no table of its own: every draw asks the controller's
 * record through the data it was opened with. Pressing start only sends a request, and the marks
 * change when the server's message has passed through the controller. Once both are ready a short
 * countdown runs and closes the room, while the game itself is started by a separate server
 * message that the controller hears.
 */
import { CircleCheck, CircleDashed } from 'lucide-preact';
import { DNetCfg } from '#core/config/config.ts';
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { gameName } from '#core/games.ts';
import { GameUtils, type MatchTimeRule } from '#core/text/game-text.ts';
import { Countdown, wallTime } from '#core/time/timer.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { Owner } from '#engine/owner.ts';
import { CSocket } from '#net/socket/socket.ts';
import { RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { ClubKind, ClubSeat, DClubTableInfo } from '#protocol/replies/clubs.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Column, Line, Text } from '#ui/kit/layout.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { ClubScreen } from '../club-screen.tsx';
import css from '../clubs.module.css';
import { hearClub } from '../messages.ts';
import { areBothReady, isFirstSeated, isFull, isTaken, otherSide, seatAt, sideOf } from '../seats.ts';

/**
 * Seconds from both players being ready until the room closes by itself. Its end sends nothing and
 * starts no game.
 */
const COUNTDOWN_S = 3;

export interface WaitingRoomData {
  gameType: ClubKind;
  /** The controller's table, as it is now. */
  info: () => DClubTableInfo;
  /** Leaves the table. */
  callFun: () => unknown;
}

/**
 * Renames the table's fields without converting them, so the units are fixed by the target:
 * gameTime 10, stepTime 30 and awardTime 5 become 10 minutes, 30 seconds a step and 5 added
 * seconds. The game screen uses it for its rules box too.
 */
export function timeRuleOf({ showType, gameTime, stepTime, awardTime }: DClubTableInfo): MatchTimeRule {
  return { ruleType: showType, gameMinute: gameTime, stepSecond: stepTime, addSeconds: awardTime };
}

function ReadyMark({ name, who, table, side }: { name: string; who: string; table: DClubTableInfo; side: ClubSeat }) {
  const { ready } = seatAt(table, side);
  const Icon = ready ? CircleCheck : CircleDashed;
  // Tells an empty seat from a sitter who has not pressed start; it is shown only while the seat's
  // ready flag is unset.
  const waitsFor = isTaken(table, side) ? '未准备' : '未入座';
  return (
    <span class={css.readiness} data-name={name} data-ready={ready}>
      <Icon size={36} aria-hidden />
      {who}
      {ready ? '已准备' : waitsFor}
    </span>
  );
}

/** Lies over the game screen while the player sits at a table without a game. */
export class UIClubSuccess extends ClubScreen<WaitingRoomData> {
  @observable private isCounting = false;
  /** Ends the countdown when a seat empties. */
  private readonly counting = new Owner();
  /**
   * Runs under its own owner and not the screen's, so it can be stopped while the room stays open.
   * The time left is rounded up when drawn: 2001 ms still reads 3, and 1 ms reads 1.
   */
  private readonly countdown = new Countdown(this.counting, wallTime);

  override onLoadCompleted({ info }: WaitingRoomData): void {
    this.isCounting = false;
    // A room closed early must take its countdown along, whose end would otherwise call close
    // later.
    this.onRelease(() => this.counting.release());
    // The controller has noted who is ready. Flags that came with a table record may be those of its last game.
    hearClub(this, GameOp.CLUB_START_DESK, () => this.setCounting(areBothReady(info())));
    // The other seat is empty.
    this.listen(Dispatcher, UI_EVENT.REFRESH_CLUB_SUCCESS_INFO, () => this.setCounting(false));
  }

  override onBackPress(): void {
    // The controller is told first, while its screen is still there. The room serves both kinds of
    // game and does not check which screen lies below, so it removes either by name.
    const leave = () => {
      this.data.callFun();
      uicenter.removeUI('UIClubCChessGame');
      uicenter.removeUI('UIClubChessGame');
      this.close();
    };
    // Once the game has begun, the answer would lose it.
    uicenter.askWithin(this, { content: '是否退出？', rightCallBack: leave });
  }

  private setCounting(isCounting: boolean): void {
    // A repeated message with both players ready must not restart a running countdown: at 1 second
    // left it would jump back to 3.
    if (isCounting === this.isCounting) return;
    this.isCounting = isCounting;
    if (isCounting) this.countdown.start(COUNTDOWN_S, () => this.close());
    else this.counting.release();
  }

  private invite(table: DClubTableInfo): void {
    const { gameType } = this.data;
    const { tableSerial, roomId, roomName = '' } = table;
    // Names the free seat for the guest. The button is shown to a sitter at a table that is not
    // full: if he has the left seat this gives RIGHT, if he has the right one it gives LEFT.
    const otherDirection = isTaken(table, 'LEFT') && !isTaken(table, 'RIGHT') ? 'RIGHT' : 'LEFT';
    const data = {
      url: DNetCfg.get_Url_Share_Club_InviteGame(
        DUser.nickName,
        gameType,
        tableSerial,
        roomId,
        roomName,
        otherDirection,
      ),
      title: '【枰澜平台】快来棋社和我切磋棋力吧',
      desc: `您的好友${DUser.nickName}邀请您进入${roomName}（${gameName(gameType)}）对弈`,
      isHideFriend: true,
    };
    uicenter.show('ShareBottom', UILayer.guideMask, { data });
    // The sheet would cover the game that begins meanwhile.
    this.onRelease(() => uicenter.closeIfOpen('ShareBottom'));
  }

  private buttons(info: DClubTableInfo, side: ClubSeat) {
    const { gameType } = this.data;
    const { ready } = seatAt(info, side);
    // Readiness cannot be taken back here: once the flag is set, a further tap shows a note and
    // sends nothing.
    const start = () =>
      ready
        ? uicenter.createWaitBox('已准备')
        : CSocket.reqClubStart(info.roomId, info.tableId, gameType, String(info.roomId));
    const chooseBook = () => uicenter.show('UIClubChessBook', UILayer.sceneTop, { data: { gameType, info } });
    return (
      <>
        <Button name="btn_start" class={css.tight} variant={ready ? 'teal' : 'primary'} onTap={start}>
          {ready ? '已准备' : '开始'}
        </Button>
        {isFirstSeated(info, side) && (
          <Button name="btn_book" class={css.tight} variant="secondary" onTap={chooseBook}>
            选择棋谱
          </Button>
        )}
        {!isFull(info) && (
          <Button name="btn_invite" class={css.tight} variant="secondary" onTap={() => this.invite(info)}>
            邀请好友
          </Button>
        )}
      </>
    );
  }

  render() {
    const table = this.data.info();
    // Without a side, neither buttons nor ready marks are drawn. That holds during the countdown,
    // and also when the record no longer has the user in a seat.
    const side = this.isCounting ? undefined : sideOf(table, DUser.playerId);
    return (
      <Dialog
        wide
        title={this.isCounting ? '对局即将开始' : '等待开局'}
        onClose={() => this.onBackPress()}
        actions={side && this.buttons(table, side)}
      >
        <Column gap={28}>
          <Text name="label_rule" class={css.rule} center>
            {GameUtils.getMatchDesc(timeRuleOf(table), this.data.gameType, RoomType.CLUB_VS)}
          </Text>
          {this.isCounting && (
            <b class={css.countdown} role="timer" data-name="label_countdown">
              {Math.ceil(this.countdown.msLeft / 1000)}
            </b>
          )}
          {side && (
            <Line justify="space-around">
              <ReadyMark name="img_own_ready" who="我方" table={table} side={side} />
              <ReadyMark name="img_other_ready" who="对方" table={table} side={otherSide(side)} />
            </Line>
          )}
        </Column>
      </Dialog>
    );
  }
}

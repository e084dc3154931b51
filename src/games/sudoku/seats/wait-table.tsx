/*
 * Shows the user's desk and his rival while they wait for a game. Opening it only requests the
 * desk's details: the DESK_INFO event then fills the players and may send the ready request. Later
 * events change the local player list, from which rendering works out the rival, the waiting text
 * and the buttons. When the user himself leaves, the screens of the game's group are cleared and
 * the seat hall opens again.
 */
import { Dispatcher, TABLE_EVENT } from '#core/events.ts';
import { FString } from '#core/text/text.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { HallPanel } from '#halls/hall-panel.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { jsonFromResp } from '#net/socket/hear.ts';
import { DRoom } from '#play/model/room.ts';
import { awaitOwnGame } from '#play/online/own-game.ts';
import { CTableMgr } from '#play/tables/table-manager.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { Desk, SeatedPlayer } from '#protocol/tables.ts';
import { Emblem } from '#ui/art/emblems.tsx';
import { CurrencyChip } from '#ui/kit/badge.tsx';
import { Column, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { GAME_GROUPS } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { RankBadge, SeatButtons, SeatHead } from './desk.tsx';
import { isUser, ownDesk } from './own-desk.ts';
import css from './seats.module.css';

const MANY_ROUNDS = 5;

/** The player's own desk alone, until its game starts. With the data true he gets ready at once. */
export class UISudokuWaitTable extends HallPanel<boolean | undefined> {
  protected readonly kind = GameKind.sudoku;
  @observable private players: readonly SeatedPlayer[] = [];
  @observable private playedMany = false;
  /**
   * Not observable itself. takeDesk() replaces it together with players, which is.
   */
  private desk: Desk | undefined;

  override onLoadCompleted(): void {
    this.players = [];
    this.playedMany = false;
    // Taken early only to know which desk to ask about. The seats stay empty until an event brings
    // the players.
    this.desk = CTableMgr.deskInfo;
    this.listen(Dispatcher, TABLE_EVENT.DESK_INFO, () => this.onDeskInfo());
    this.listen(Dispatcher, TABLE_EVENT.JOIN_TABLE, () => this.takeDesk());
    this.listen(Dispatcher, TABLE_EVENT.PLAYER_READY, (message) => this.onReady(message));
    this.listen(Dispatcher, TABLE_EVENT.LEAVE_TABLE, (message) => this.onLeave(message));
    awaitOwnGame(this);
    if (this.desk) CTableMgr.reqTableInfo(this.kind, this.desk.ruleId, this.desk.deskId);
  }

  /**
   * Back does nothing and the page has no back button, so the way out is the leave button, which
   * is there only while he is not ready.
   */
  override onBackPress(): void {}

  private takeDesk(): void {
    this.desk = CTableMgr.deskInfo;
    this.players = this.desk?.playerDTOList ?? [];
  }

  /**
   * The ready request goes out on DESK_INFO, not on JOIN_TABLE, which merely refreshes the
   * players. The old hint is cleared before a new count, and rounds are counted only at a FAST
   * desk with both players present.
   */
  private onDeskInfo(): void {
    this.takeDesk();
    if (this.data) ownDesk.setReady(1);
    this.playedMany = false;
    if (this.desk?.gt === GameGt.FAST && this.players.length > 1) void this.countRounds(this.desk);
  }

  /**
   * A count of 5 shows the hint and 4 does not. A missing number counts as 0, and a failed request
   * leaves the hint off.
   */
  private async countRounds({ ruleId, deskId }: Desk): Promise<void> {
    const reply = await this.own(LHttpAPI.getFindNumber(ruleId, deskId));
    if (reply.ok) this.playedMany = (reply.data?.number ?? 0) >= MANY_ROUNDS;
  }

  /**
   * The sender's entry is replaced by a copy with the new status and the rest are kept. A message
   * without isReady gives NaN, which is falsy and so reads as not ready.
   */
  private onReady(message: DGameResp): void {
    const status = Number(jsonFromResp(GameOp.PLAYER_READY, message)?.isReady);
    this.players = this.players.map((player) => (player.playerId === message.from_id ? { ...player, status } : player));
    // One ready player gives a count of 1 and records nothing. The second makes it 2, and the
    // match counts as found.
    if (this.players.filter((player) => player.status).length > 1) ownDesk.record('MATCHING_SUCCESS');
  }

  /**
   * Whoever leaves, only the user's own entry is kept, which at a desk for two removes the rival.
   */
  private onLeave({ from_id }: DGameResp): void {
    this.players = this.players.filter(isUser);
    if (from_id !== DUser.playerId) return;
    // The rule he joined by comes first, then the desk's own. Both values are read before the
    // group is cleared, and without an id no hall opens.
    const id = DRoom.joinRule?.id ?? this.desk?.ruleId;
    const si = this.desk?.si;
    uicenter.clearGroup(GAME_GROUPS[this.kind]);
    if (id !== undefined) CTableMgr.showSeatHall({ id, si, type: this.kind });
  }

  private renderSeat(name: string, player: SeatedPlayer | undefined) {
    // Gold tables show what a player owns, the others his rank.
    const forCoins = this.desk?.gt === GameGt.GOLD;
    return (
      <Column name={name} align="center" gap={12}>
        <SeatHead player={player} size={150} marked={Boolean(player?.status)} />
        <Text size="l" bold clip>
          {player?.nickName ?? '空位'}
        </Text>
        {player && forCoins && <CurrencyChip currency="gold" amount={FString.moneyTransStr(player.goldCoin ?? 0)} />}
        {player && !forCoins && <RankBadge level={player.level} />}
      </Column>
    );
  }

  render() {
    const own = this.players.find(isUser);
    // Anyone who is not the user counts as the rival, so before the user's own entry arrives the
    // first player does.
    const rival = this.players.find((player) => player !== own);
    // An empty seat and a rival who is not ready each have a text. A ready rival gives false,
    // which renders as nothing.
    const waiting = rival ? !rival.status && '等待他人准备...' : '等待他人进入...';
    return (
      <Page
        tone="teal"
        title="等待开局"
        onBack={false}
        bodyClass={css.waitTable}
        footer={<SeatButtons ready={Boolean(own?.status)} canLeave={!own?.status} />}
      >
        {this.renderSeat('box_player_top', rival)}
        <Column align="center">
          <Emblem kind={this.kind} size={220} />
          <Text name="img_wait" size="l" tone="soft">
            {waiting}
          </Text>
          {this.playedMany && (
            <Text name="label_tip" tone="soft">
              你们已连续对局多盘，不妨换位对手
            </Text>
          )}
        </Column>
        {this.renderSeat('box_player_bottom', own)}
      </Page>
    );
  }
}

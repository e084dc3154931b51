/*
 * Two dialogs through which a player gets into a club: one founds a club for a fee, the other
 * joins one by its number. Both send their request through a shared base class, which remembers
 * that the membership may have changed while an answer is outstanding or missing. On entry the
 * dialog gives way to the club's screen, and on being disabled it asks for a refresh of the
 * player's club list if that doubt remains.
 */
import { Coins } from 'lucide-preact';
import { CLUB_EVENT, Dispatcher } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import type { ToldResult } from '#net/http/failure.ts';
import { isMissing } from '#net/http/failure.ts';
import { type ClubKind, NO_REVIEW } from '#protocol/replies/clubs.ts';
import { Field } from '#ui/kit/field.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { type ClubContext, DClubApi, foundingClub } from './api.ts';
import { ClubScreen, FormDialog } from './club-screen.tsx';
import css from './clubs.module.css';

export interface ClubFounding {
  gameType: ClubKind;
  fee: number;
}

abstract class WayIn<Data> extends ClubScreen<Data> {
  /** The player may be in a club that his list lacks. */
  private mayBeIn = false;

  /**
   * The flag is cleared after use, so that the next showing does not send the event again without
   * a new request.
   */
  override onDisable(): void {
    if (this.mayBeIn) Dispatcher.event(CLUB_EVENT.REFRESH_MY_CLUB_LIST);
    this.mayBeIn = false;
  }

  /** The dialog may be closed before the answer, and the answer be lost. */
  protected async ask<Result extends ToldResult>(request: Promise<Result>): Promise<Result> {
    // A lost answer to an earlier request stays in doubt whatever a later one says. Example: the
    // first join goes missing and leaves true; the second is plainly refused, and true || false
    // keeps true.
    const wasUnclear = this.mayBeIn;
    // Set before the wait, so that onDisable sends the refresh if the dialog goes while the
    // request is still under way.
    this.mayBeIn = true;
    const reply = await this.own(request);
    this.mayBeIn = wasUnclear || isMissing(reply);
    return reply;
  }

  protected moveIn(club: ClubContext): void {
    // Must come before close(), so that onDisable finds the flag and has the list refreshed.
    this.mayBeIn = true;
    this.close();
    uicenter.show('UIClubInside', UILayer.sceneTop, { data: club });
  }
}

export class UIClubCreate extends WayIn<ClubFounding> {
  private readonly found = foundingClub();

  private async onAgreeClick(): Promise<void> {
    const { gameType } = this.data;
    const reply = await this.ask(this.found(gameType));
    if (!reply.ok) return;
    const { roomId, type } = reply.data;
    this.moveIn({ gameType: type, roomId });
  }

  render() {
    const { fee } = this.data;
    return (
      <FormDialog
        title="创建棋社"
        onCancel={() => this.close()}
        onConfirm={() => this.oneAtATime(() => this.onAgreeClick())}
      >
        <Text size="l" center>{`创建棋社费用${fee}金币 `}</Text>
        <p class={css.price}>
          <Coins size={48} aria-label="金币" />X{fee}
        </p>
        <Text size="s" tone="cinnabar" center>
          棋社连续30天无人在线使用将被收回！
        </Text>
      </FormDialog>
    );
  }
}

export class UIClubJoin extends WayIn<ClubKind> {
  @observable private text = '';

  override onLoadCompleted(): void {
    this.text = '';
  }

  private async onAgreeJoinClick(): Promise<void> {
    if (!this.text) return uicenter.createWaitBox('请输入棋社号');
    // Leading digits are enough: "12ab" gives 12, while "ab" gives NaN and is turned down before a
    // request is sent.
    const roomId = Number.parseInt(this.text, 10);
    if (Number.isNaN(roomId)) return uicenter.createWaitBox('棋社号无效');
    const reply = await this.ask(DClubApi.reqJoin(this.data, roomId));
    if (!reply.ok || !reply.data) return;
    // With another audit value the player still waits for approval, so the dialog closes without
    // entering the club.
    const isIn = reply.data.audit === NO_REVIEW;
    uicenter.createWaitBox(isIn ? '入社成功' : '等待社长审核');
    if (isIn) this.moveIn({ gameType: this.data, roomId });
    else this.close();
  }

  render() {
    const join = () => this.oneAtATime(() => this.onAgreeJoinClick());
    return (
      <FormDialog title="加入棋社" onCancel={() => this.close()} onConfirm={join}>
        <Field
          name="input_room"
          boxed
          label="棋社号"
          placeholder="请输入棋社号"
          inputMode="numeric"
          maxLength={12}
          value={this.text}
          onInput={(text) => (this.text = text)}
          onEnter={join}
        />
      </FormDialog>
    );
  }
}

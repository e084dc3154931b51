/*
 * Shows one player's profile in a dialog, as the base of cards whose subclasses supply the levels
 * and figures and may add a ladder button and a certified mark. Opening it runs `load`, which puts
 * the reply into `profile` or raises `failed`, and `render` follows these two observable fields.
 * Whose card it is comes from `playerId`, which falls back to the logged-in player; `isOwn` is
 * derived from it and decides which buttons and marks appear.
 */
import { BadgeCheck, CircleHelp, Copy, UserPlus } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import type { PlayerProfile } from '#protocol/replies/standing.ts';
import { copyText } from '#ui/copy-text.ts';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Column, Line, Text } from '#ui/kit/layout.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { Pending } from '#ui/kit/status.tsx';
import { HallPanel } from '../hall-panel.ts';
import { addFriend } from './add-friend.ts';
import css from './player-card.module.css';

export interface PlayerCardData {
  /** The player shown. Without one it is the own card, and its request names nobody. */
  id?: string;
  /** The viewer. */
  visitId?: string;
}

export abstract class PlayerCardPanel extends HallPanel<PlayerCardData> {
  /** The id of another player can be copied too. */
  protected readonly copiesAnyId: boolean = false;
  /** Another player's card leads to the ladders too. */
  protected readonly explainsAnyLevel: boolean = false;
  /**
   * Undefined while a request is out and after one that brought nothing, so the dialog then has
   * neither head nor buttons.
   */
  @observable private profile: PlayerProfile | undefined;
  @observable private failed = false;

  /** The game's levels and figures. */
  protected abstract renderStanding(profile: PlayerProfile): ComponentChildren;

  /** Gives the own card a button that explains the levels. */
  protected showLadders?(): void;

  /** Whether the viewer is certified. No reply says so of another player. */
  protected isCertified?(): boolean;

  protected get playerId(): string {
    return this.data.id ?? DUser.playerId;
  }

  /**
   * Compares ids rather than testing for a missing one, so a card opened with the logged-in
   * player's id is an own card too.
   */
  private get isOwn(): boolean {
    return this.playerId === DUser.playerId;
  }

  override onLoadCompleted(): void {
    void this.load();
  }

  private async load(): Promise<void> {
    // Both are reset before the request, so a retry goes from the failure back to the pending
    // state.
    this.profile = undefined;
    this.failed = false;
    const reply = await this.own(LHttpAPI.personalDetailMessage_API(this.kind, this.data.id));
    // A reply that is ok but empty counts as failed as well, or the body would stay pending
    // without offering a retry. Only a reply that is not ok goes to `tellFailure`.
    this.failed = !reply.ok || !reply.data;
    if (reply.ok) this.profile = reply.data;
    else tellFailure(reply);
  }

  private renderHead({ nickName, uid, avatar, avatarBox }: PlayerProfile) {
    return (
      <Line gap={28}>
        <span class={css.head}>
          <Avatar name="view_header" src={avatar} nickName={nickName} frame={avatarBox} size={132} />
          {this.isOwn && this.isCertified?.() && (
            <BadgeCheck data-name="img_v" class={css.certified} size={48} aria-label="已认证" />
          )}
        </span>
        <Column grow gap={0}>
          <Text name="label_name" size="xl" bold clip>
            {nickName}
          </Text>
          <Line gap={0}>
            <Text name="label_id" tone="soft">{`ID:${uid}`}</Text>
            {(this.isOwn || this.copiesAnyId) && (
              <IconButton name="img_copy" icon={Copy} size={30} label="复制" onTap={() => copyText(uid)} />
            )}
          </Line>
        </Column>
      </Line>
    );
  }

  private renderAction({ friend }: PlayerProfile) {
    // `showLadders` is optional, so its mere presence in a subclass is the first condition.
    // Another player's card needs `explainsAnyLevel` on top.
    const explainsLevels = this.showLadders && (this.isOwn || this.explainsAnyLevel);
    const canBefriend = !this.isOwn && !friend;
    // An empty fragment would still be a truthy object, so the dialog gets undefined when there is
    // no button to draw.
    if (!explainsLevels && !canBefriend) return undefined;
    return (
      <>
        {explainsLevels && (
          <Button name="btn_level_desc" variant="secondary" icon={CircleHelp} onTap={() => this.showLadders?.()}>
            等级说明
          </Button>
        )}
        {canBefriend && (
          <Button name="btn_add_friend" icon={UserPlus} onTap={() => addFriend(this.playerId)}>
            加为好友
          </Button>
        )}
      </>
    );
  }

  render() {
    const { profile } = this;
    return (
      <Dialog
        title="个人信息"
        closeName="btn_cancel"
        onClose={() => this.close()}
        actions={profile && this.renderAction(profile)}
      >
        {profile ? (
          <>
            {this.renderHead(profile)}
            {this.renderStanding(profile)}
          </>
        ) : (
          <div class={css.waiting}>
            <Pending failure={this.failed} onRetry={() => this.load()} />
          </div>
        )}
      </Dialog>
    );
  }
}

/*
 * A page on which a player answers requests to join the clubs he owns and sets whether a club
 * admits people without review. Opening it empties the page and then loads the owned clubs, which
 * become tabs with the first one selected. The selected tab decides whose requests the list loads,
 * and a change of tab reloads it. Answers to requests go to the server, reload the list and tell
 * other screens through events.
 */
import { Check, X } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { CLUB_EVENT, Dispatcher } from '#core/events.ts';
import { FString } from '#core/text/text.ts';
import { observable } from '#engine/observable.ts';
import { telling } from '#net/http/failure.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import {
  type ClubKind,
  ClubOp,
  ClubRange,
  type DClubExamine,
  type DClubInfo,
  NO_REVIEW,
} from '#protocol/replies/clubs.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { Switch } from '#ui/kit/choice.tsx';
import { Row } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList, type PageReply } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { SliderSelect, UISliderSelect } from '#ui/widgets/selectors.tsx';
import { DClubApi, PAGE_SIZE } from './api.ts';
import { ClubScreen } from './club-screen.tsx';
import css from './clubs.module.css';
import { PersonColumns, PersonRow } from './person-row.tsx';

/**
 * Used as a page size, so that one request for page 1 brings the owned clubs together.
 */
const ALL_CLUBS = 99999;
/** The list without a club. */
const NO_REQUESTS: PageReply<{ list?: DClubExamine[] }> = { ok: true, data: {} };

interface ClubExamineItemProps {
  request: DClubExamine;
  index: number;
  onAnswer: (request: DClubExamine, isApproved: boolean) => unknown;
}

function ClubExamineItem({ request, index, onAnswer }: ClubExamineItemProps) {
  return (
    <PersonRow person={request} index={index}>
      <IconButton name="btn_refuse" class={css.refuse} icon={X} label="拒绝" onTap={() => onAnswer(request, false)} />
      <IconButton
        name="btn_agree"
        class={css.approve}
        icon={Check}
        label="同意"
        onTap={() => onAnswer(request, true)}
      />
    </PersonRow>
  );
}

/** The requests to join the player's own clubs, one club at a time. */
export class UIClubExamine extends ClubScreen<ClubKind> {
  @observable private clubs: readonly DClubInfo[] = [];
  /** Where the switch stands until the server has answered. */
  @observable private wish: { roomId: Id; audit: number } | undefined = undefined;
  /**
   * The callback names requests, a field set up after this one. That works because the arrow
   * function reads the field when it is called, not while the object is being built.
   */
  private readonly tabs: UISliderSelect<Id> = new UISliderSelect(() => this.requests.reload());
  private readonly requests = new AdaptionList(this, {
    load: async (page) => {
      // Read at each load, so a reload after a change of tab fetches the newly selected club.
      // Without a club nothing is sent and an empty page is returned.
      const roomId = this.tabs.selected;
      return roomId === undefined ? NO_REQUESTS : DClubApi.reqAuditList(roomId, page, PAGE_SIZE);
    },
    rows: (data) => data.list,
  });

  override onLoadCompleted(): void {
    // The leftovers of an earlier showing are cleared before loading starts, so that another
    // game's clubs or requests do not stand there during the wait.
    this.wish = undefined;
    this.requests.clearList();
    this.showClubs([]);
    void this.loadClubs();
  }

  private async loadClubs(): Promise<void> {
    const reply = await this.own(telling(DClubApi.reqMyRoom(this.data, ClubRange.owned, 1, ALL_CLUBS)));
    // After a failure the page keeps the empty club list set by onLoadCompleted.
    if (reply.ok) this.showClubs(reply.data.list ?? []);
  }

  private showClubs(clubs: readonly DClubInfo[]): void {
    this.clubs = clubs;
    const tabs = clubs.map(({ title, roomId }) => ({ title: FString.omitLongStr(title, 11, 10), realData: roomId }));
    // With no clubs the selection is undefined, which load() and header() both allow for.
    this.tabs.refreshView(tabs, clubs[0]?.roomId);
  }

  private async onCheckClick(roomId: Id, isOn: boolean): Promise<void> {
    // The switch reads "no review needed", so on means NO_REVIEW and off means 0.
    const audit = isOn ? NO_REVIEW : 0;
    // Set before the wait, so the switch shows the new position at once.
    this.wish = { roomId, audit };
    const reply = await this.own(DClubApi.reqAuditSet(roomId, audit));
    if (reply.ok) {
      // The club is replaced by a copy in a new array, and before the wish is dropped; the switch
      // then goes from the wish to an equal stored value without jumping back in between.
      this.clubs = this.clubs.map((club) => (club.roomId === roomId ? { ...club, audit } : club));
      uicenter.createWaitBox('设置成功');
    }
    // Also reached after a failure: the clubs are unchanged then, so the switch returns to its old
    // position.
    this.wish = undefined;
  }

  private async answer({ id }: DClubExamine, isApproved: boolean): Promise<void> {
    const reply = await this.own(DClubApi.reqAuditInfo(id, isApproved ? ClubOp.approved : ClubOp.refused));
    if (!reply.ok) return;
    this.requests.reload();
    // An approval sends the event for the club list, a refusal the one for the request marker;
    // each answer sends one event, not both.
    Dispatcher.event(isApproved ? CLUB_EVENT.REFRESH_MY_CLUB_LIST : CLUB_EVENT.REFRESH_EXAMINE_POT);
    uicenter.createWaitBox(isApproved ? '操作成功' : '已拒绝');
  }

  private header(): ComponentChildren {
    const club = this.clubs.find(({ roomId }) => roomId === this.tabs.selected);
    if (!club) return null;
    // The wish holds for its own club alone. If the player turns to another tab during the wait,
    // that tab shows its own stored setting.
    const { audit } = this.wish?.roomId === club.roomId ? this.wish : club;
    return (
      <div class={css.clubChoice}>
        <SliderSelect of={this.tabs} name="list_clubs" />
        <Row title="无需审核">
          <Switch
            name="check_audit"
            label="无需审核"
            checked={audit === NO_REVIEW}
            onChange={(isOn) => this.oneAtATime(() => this.onCheckClick(club.roomId, isOn))}
          />
        </Row>
      </div>
    );
  }

  render() {
    const answer = (request: DClubExamine, isApproved: boolean) =>
      this.oneAtATime(() => this.answer(request, isApproved), request);
    return (
      <Page title="入社审核" bare header={this.header()}>
        <PersonColumns last="操作" />
        <PagedList list={this.requests} empty="暂无信息～" gap={12}>
          {(request, index) => <ClubExamineItem request={request} index={index} onAnswer={answer} />}
        </PagedList>
      </Page>
    );
  }
}

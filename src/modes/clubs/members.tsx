/*
 * A page that lists the members of one club and lets its owner remove them. The list widget asks
 * for pages of members, and each page also carries the total that the title shows. A removal that
 * succeeds runs the same start-up step as opening the page, so count and rows are both fetched
 * afresh.
 */
import { Trash2 } from 'lucide-preact';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import type { DClubMember, DClubMemberList } from '#protocol/replies/clubs.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { type ClubContext, DClubApi } from './api.ts';
import { ClubScreen } from './club-screen.tsx';
import css from './clubs.module.css';
import { PersonColumns, PersonRow } from './person-row.tsx';

/**
 * Passed as the page size with each page request.
 */
const MEMBERS_A_PAGE = 999;

interface ClubMemberItemProps {
  member: DClubMember;
  index: number;
  /** For the owner. */
  onRemove?: (member: DClubMember) => unknown;
}

function ClubMemberItem({ member, index, onRemove }: ClubMemberItemProps) {
  return (
    <PersonRow person={member} index={index}>
      <span>{member.position}</span>
      {onRemove && member.uid !== DUser.uid && (
        <IconButton
          name="btn_del"
          class={css.refuse}
          icon={Trash2}
          size={36}
          label="删除"
          onTap={() => onRemove(member)}
        />
      )}
    </PersonRow>
  );
}

export class UIClubMember extends ClubScreen<ClubContext> {
  @observable private count = 0;
  private readonly members = new AdaptionList<DClubMember, DClubMemberList>(this, {
    load: (page) => DClubApi.reqRoomMembers(this.data.roomId, page, MEMBERS_A_PAGE),
    // In this reply members is a number, the total; the rows come from roomMemberVOS. A reply
    // without a total counts as 0.
    onPage: ({ members = 0 }) => (this.count = members),
    rows: (data) => data.roomMemberVOS?.list,
  });

  override onLoadCompleted(): void {
    this.count = 0;
    this.members.reload();
  }

  private async remove({ playerId }: DClubMember): Promise<void> {
    // A failed removal ends here, with the list and the count left as they were.
    if (!(await this.own(DClubApi.reqDelMember(playerId, this.data.roomId))).ok) return;
    // Sets the count to 0 until the first page of the reloaded list brings the new total.
    this.onLoadCompleted();
    uicenter.createWaitBox('删除成功');
  }

  render() {
    const isBoss = DUser.isClubBossFromId(this.data.roomId, this.data.gameType);
    const remove = (member: DClubMember) => this.oneAtATime(() => this.remove(member), member);
    return (
      <Page title={`棋社成员（${this.count}人）`} bare>
        <PersonColumns last="称号" />
        <PagedList list={this.members} empty="暂无成员～" gap={12}>
          {(member, index) => <ClubMemberItem member={member} index={index} onRemove={isBoss ? remove : undefined} />}
        </PagedList>
      </Page>
    );
  }
}

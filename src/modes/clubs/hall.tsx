/*
 * Shows the clubs of one game, either the player's own or the popular ones, and leads to creating,
 * joining, reviewing and history. One list serves both tabs: its callbacks look at the chosen tab
 * when they run. So the tab has to be set before the list is reloaded, and select() does both in
 * that order. The game kind is the screen's data and is passed on to the screens opened from here.
 */
import { History, LogIn, Plus, UserRoundCheck, Users } from 'lucide-preact';
import { CLUB_EVENT, Dispatcher } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { type ClubKind, ClubRange, type DClubInfo } from '#protocol/replies/clubs.ts';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { Tabs } from '#ui/kit/choice.tsx';
import { Row } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList, untilEmpty, whole } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { DClubApi, PAGE_SIZE } from './api.ts';
import { ClubScreen } from './club-screen.tsx';
import css from './clubs.module.css';

enum EClubHall {
  UNKNOW = 0,
  HOT = 1,
  MY = 2,
}

const TABS = [
  { value: EClubHall.MY, label: '我的棋社', name: 'btn_my' },
  { value: EClubHall.HOT, label: '热门棋社', name: 'btn_hot' },
];

function ClubHallItem({ club, gameType }: { club: DClubInfo; gameType: ClubKind }) {
  const { roomId, title, nickName, members } = club;
  // Takes the first whole character, also one made of two UTF-16 units. An empty or missing title
  // leaves it undefined.
  const [initial] = title ?? '';
  return (
    <Row
      card
      name={`club_${roomId}`}
      leading={<span class={css.seal} data-initial={initial} />}
      title={title}
      detail={<span class={css.oneLine}>{`棋社号：${roomId} ｜ 社长：${nickName}`}</span>}
      arrow={false}
      onTap={() => uicenter.show('UIClubInside', UILayer.sceneTop, { data: { gameType, roomId } })}
    >
      <span class={css.count}>
        <Users size={28} aria-label="成员" />
        {members}
      </span>
    </Row>
  );
}

export class UIClubHall extends ClubScreen<ClubKind> {
  /**
   * No tab is chosen until onLoadCompleted selects the player's own clubs.
   */
  @observable private selectType = EClubHall.UNKNOW;
  /**
   * The popular clubs are asked for as page 1 whatever page is wanted, so `next` must treat them
   * as one whole. The player's own come by pages of PAGE_SIZE. A change to one of these two
   * callbacks has to be made in the other as well.
   */
  private readonly list = new AdaptionList(this, {
    load: (page) =>
      this.isHot ? DClubApi.reqList(this.data, 1) : DClubApi.reqMyRoom(this.data, ClubRange.joined, page, PAGE_SIZE),
    rows: (data) => data.list,
    next: (page) => (this.isHot ? whole : untilEmpty)(page),
  });

  private get isHot(): boolean {
    return this.selectType === EClubHall.HOT;
  }

  override onLoadCompleted(): void {
    // Raised, for one, when the player leaves a club. It brings him to his own clubs, even from
    // the popular ones.
    this.listen(Dispatcher, CLUB_EVENT.REFRESH_MY_CLUB_LIST, () => this.select(EClubHall.MY));
    this.onReturn(() => this.list.refresh());
    this.select(EClubHall.MY);
  }

  private select(tab: EClubHall): void {
    this.selectType = tab;
    this.list.reload();
  }

  /**
   * The fee is fetched first, because the next screen receives it with its data. The kind is read
   * before the wait, so that fee and screen concern the same game. Without a fee nothing opens.
   */
  private async onCreateClick(): Promise<void> {
    const gameType = this.data;
    const reply = await this.own(DClubApi.reqCreateFee(gameType));
    if (reply.ok) uicenter.show('UIClubCreate', UILayer.sceneTop, { data: { gameType, fee: reply.data.fee } });
  }

  /**
   * The review screen opens only for the boss of a club of this game; others just get a message.
   */
  private onExamineClick(): void {
    if (DUser.isClubBoss(this.data)) this.open('UIClubExamine');
    else uicenter.createWaitBox('暂无权限');
  }

  private open(name: 'UIClubExamine' | 'UIClubHistory' | 'UIClubJoin'): void {
    uicenter.show(name, UILayer.sceneTop, { data: this.data });
  }

  /**
   * A tap on the tab already shown is ignored, so it doesn't load the list again.
   */
  render() {
    return (
      <Page
        title="棋社"
        bare
        actions={
          <>
            <IconButton name="btn_history" icon={History} label="棋社记录" onTap={() => this.open('UIClubHistory')} />
            <IconButton name="btn_examine" icon={UserRoundCheck} label="入社审核" onTap={() => this.onExamineClick()} />
          </>
        }
        header={
          <Tabs
            options={TABS}
            value={this.selectType}
            onChange={(tab) => tab !== this.selectType && this.select(tab)}
          />
        }
        footer={
          <>
            <Button name="btn_create" variant="secondary" icon={Plus} onTap={() => this.onCreateClick()}>
              创建
            </Button>
            <Button name="btn_join" icon={LogIn} onTap={() => this.open('UIClubJoin')}>
              加入
            </Button>
          </>
        }
      >
        <PagedList list={this.list} empty={this.isHot ? '暂无棋社～' : '还没有加入棋社，去热门棋社看看吧'}>
          {(club) => <ClubHallItem club={club} gameType={this.data} />}
        </PagedList>
      </Page>
    );
  }
}

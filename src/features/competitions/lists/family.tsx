/*
 * Shows the competitions of one series in a pulled list that can be narrowed to a group. Opening
 * it starts the series' notice, the first page of the list and the sign-up information side by
 * side, and none waits for another. The chosen group is shared state: the bar displays it and the
 * feed reads it with each request, so a change of group has to be followed by a reload. The names
 * of the groups are asked for when the player opens the sheet.
 */
import { ChevronDown, CircleX } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { telling } from '#net/http/failure.ts';
import type { DMatchSeriesSignInfo as SignInfo } from '#protocol/replies/competitions.ts';
import { Button, IconButton, Tap } from '#ui/kit/button.tsx';
import { Sheet } from '#ui/kit/dialog.tsx';
import { Row } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { ScrollingLine } from '#ui/widgets/long-content.tsx';
import { DMatchSeriesSignInfo } from '../api.ts';
import { ShareButton } from '../parts.tsx';
import { DMatchFamily } from '../records.ts';
import { UICompetitionNotice } from '../texts/notice.tsx';
import { matchFeed } from './feed.ts';
import { FeedView } from './feed-view.tsx';
import css from './lists.module.css';

export interface FamilyData {
  title?: string;
  code: string;
  /** The address of its share page. */
  tu?: string;
}

function GroupItem({ name, onTap }: { name: string; onTap: () => unknown }) {
  return <Row name="item_group" title={name} onTap={onTap} />;
}

/** The competitions of a series. */
export class UICompetitionFamily extends QuietScreen<FamilyData> {
  @observable private groupName = '';
  @observable private choosing = false;
  @observable private groupList: readonly string[] = [];
  @observable private seriesInfo: SignInfo | undefined;
  /**
   * The code and the group are read at the moment of each request, so one feed serves every group.
   * With the count cursor, older is the number of entries held, say 20 after twenty entries, and
   * undefined while none are held.
   */
  private readonly feed = matchFeed(this, {
    request: (older) => DMatchFamily.req(this.data.code, this.groupName, older),
    cursor: 'count',
    pauseMs: 3000,
  });

  override onLoadCompleted({ code }: FamilyData): void {
    // Groups and sign-up information of an earlier opening are cleared first; otherwise they would
    // stay visible until the new answers arrive, or for good if those fail.
    this.groupList = [];
    this.seriesInfo = undefined;
    void UICompetitionNotice.openNotice(code, this);
    // Besides clearing the group, this starts the first load of the list, so no separate reload is
    // needed here.
    this.choose('');
    this.onReturn(() => this.feed.refresh());
    void this.askSignInfo(code);
  }

  private async askSignInfo(code: string): Promise<void> {
    const reply = await this.own(DMatchSeriesSignInfo.req(code));
    // A failure is passed over without a message: the information stays undefined and the sign-up
    // button simply does not appear.
    if (reply.ok) this.seriesInfo = reply.data;
  }

  private async openGroups(): Promise<void> {
    // The sheet opens before the names arrive, empty at first or with those of the last time. If
    // the request fails, the earlier names stay; a reply without data empties the list.
    this.choosing = true;
    const reply = await this.own(telling(DMatchFamily.reqGroup(this.data.code)));
    if (reply.ok) this.groupList = reply.data ?? [];
  }

  private choose(groupName: string): void {
    // The group has to be set before the reload, since the feed's request reads it. An empty name
    // means that no group is chosen.
    this.groupName = groupName;
    this.choosing = false;
    this.feed.reload();
  }

  render() {
    const { groupName, seriesInfo } = this;
    const { title = '', tu } = this.data;
    const bar = (
      <div class={css.groupBar}>
        <Tap name="img_click" onTap={() => this.openGroups()}>
          <span data-name="label_group">{groupName || '请选择组别'}</span>
          {!groupName && <ChevronDown size={32} aria-hidden />}
        </Tap>
        {groupName && (
          <IconButton name="img_status" icon={CircleX} size={34} label="清除组别" onTap={() => this.choose('')} />
        )}
      </div>
    );
    // The button depends on the server's showEntrance. Until the information has arrived this is
    // false, and the page gets no button in its footer.
    const apply = !!seriesInfo?.showEntrance && (
      <Button
        name="btn_apply"
        block
        onTap={() => uicenter.show('CompetitionApply', UILayer.sceneTop, { data: { seriesInfo } })}
      >
        立即报名
      </Button>
    );
    return (
      <>
        <Page
          title={<ScrollingLine text={title} />}
          bare
          header={bar}
          footer={apply}
          actions={tu && <ShareButton url={tu} title={title} />}
        >
          <FeedView feed={this.feed} screen={this} />
        </Page>
        {this.choosing && (
          <Sheet title="请选择组别" onClose={() => (this.choosing = false)}>
            {this.groupList.map((name, index) => (
              <GroupItem key={index} name={name} onTap={() => this.choose(name)} />
            ))}
          </Sheet>
        )}
      </>
    );
  }
}

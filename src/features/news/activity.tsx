/*
 * Shows activities as tabs with one poster card below, and opens the activity's web page when the
 * poster is tapped. load fetches the first ten and selects the first of them. Selecting marks the
 * entry as read in the held list, reports it through LHttpAPI, and notes the time that later signs
 * the address. render finds the chosen activity by its id, so the card and its tab follow from the
 * same two observable fields.
 */
import { useState } from 'preact/hooks';
import { FNative } from '#core/native/native.ts';
import { FString } from '#core/text/text.ts';
import { dateFormat, plDate } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { DActivity } from '#protocol/replies/news.ts';
import { Tap } from '#ui/kit/button.tsx';
import { Card, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Empty, Failed, Loading } from '#ui/kit/status.tsx';
import { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { SliderSelect } from '#ui/widgets/selectors.tsx';
import { activityLink } from './activity-link.ts';
import css from './news.module.css';

const PAGE_SIZE = 10;
const TITLE_WIDTH = 38;
const TITLE = '活动';

function ActivityItem({ activity, onOpen }: { activity: DActivity; onOpen: () => void }) {
  // The img is mounted while loading as well as when loaded, since it has to exist to report
  // either result. A failure removes it, and retrying mounts a new one, which asks for the picture
  // again. The screen keys this card by activity id, so another tab starts at loading and does not
  // inherit the old state.
  const [picture, setPicture] = useState<'loading' | 'loaded' | 'failed'>('loading');
  const start = dateFormat(new plDate(activity.startTime), 'yyyy年M月d日');
  const end = dateFormat(new plDate(activity.endTime), 'M月d日');
  return (
    <Card class={css.activity}>
      <Text name="label_activity_title" size="l" bold>
        {FString.omitLongStr(activity.title, TITLE_WIDTH)}
      </Text>
      <Text name="label_time" size="s" tone="soft">{`活动时间: ${start}-${end}`}</Text>
      {picture === 'loading' && <Loading />}
      {picture === 'failed' ? (
        <Failed onRetry={() => setPicture('loading')}>图片加载失败</Failed>
      ) : (
        <Tap name="img_activity" class={css.poster} label="查看活动详情" disabled={picture !== 'loaded'} onTap={onOpen}>
          <img
            // Without an address nothing would ever be heard of it.
            src={activity.image ?? ''}
            alt=""
            draggable={false}
            onLoad={() => setPicture('loaded')}
            onError={() => setPicture('failed')}
          />
        </Tap>
      )}
    </Card>
  );
}

export class UIActivity extends Screen {
  /** None until the list has come. */
  @observable private arrList: readonly DActivity[] | undefined;
  @observable private selectActivityId: Id = '';
  /**
   * Not observable, as nothing drawn depends on it. The address is signed for the moment of
   * selection, not for that of the tap.
   */
  private selectedAt = 0;

  override bgmType(): BgmType {
    return BgmType.hall;
  }

  override onLoadCompleted(): void {
    // Undefined brings the loader back; an empty array would announce that there are no
    // activities.
    this.arrList = undefined;
    this.selectActivityId = '';
    void this.load();
  }

  private async load(): Promise<void> {
    const reply = await this.own(LHttpAPI.getActivityList(1, PAGE_SIZE));
    if (!reply.ok) {
      this.close();
      return tellFailure(reply);
    }
    this.arrList = reply.data ?? [];
    // An empty list selects nothing, and render then shows the empty notice without tabs.
    const [first] = this.arrList;
    if (first) this.select(first.activityId);
  }

  private select(activityId: Id): void {
    this.selectActivityId = activityId;
    this.selectedAt = Date.now();
    // The array and the chosen entry are copied, not changed in place, so the assignment is what
    // makes the tabs redraw. State 1 removes the badge at once, without waiting for the report
    // below.
    this.arrList = this.arrList?.map((other) => (other.activityId === activityId ? { ...other, state: 1 } : other));
    void LHttpAPI.readActivity(activityId);
  }

  private renderTabs(activities: readonly DActivity[]) {
    // Only state 0 earns a badge, so an entry with another state or none goes without. A missing
    // short title is replaced by the general one.
    const datas = activities.map(({ shortTitle, activityId, state }) => ({
      title: shortTitle || TITLE,
      realData: activityId,
      badge: state === 0,
    }));
    const tabs = { datas, selected: this.selectActivityId, onClickTitle: (id: Id) => this.select(id) };
    return <SliderSelect of={tabs} name="panel_top" class={css.activityTabs} />;
  }

  render() {
    const { arrList } = this;
    // Undefined while the list is on its way and when it is empty, which keeps back both the tabs
    // and the card.
    const activity = arrList?.find(({ activityId }) => activityId === this.selectActivityId);
    return (
      <Page title={TITLE} header={arrList && activity && this.renderTabs(arrList)}>
        {!arrList && <Loading />}
        {arrList?.length === 0 && <Empty name="box_empty">暂无活动</Empty>}
        {activity && (
          <ActivityItem
            key={activity.activityId}
            activity={activity}
            onOpen={() => FNative.openWeb(activityLink(activity, this.selectedAt))}
          />
        )}
      </Page>
    );
  }
}

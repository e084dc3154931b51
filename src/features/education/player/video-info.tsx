/*
 * Shows a course's film together with its lessons and keeps the list and the UIVideo in step.
 * load() fetches the course and starts the wanted lesson; a series needs an address request for
 * that, while a single film brings its address along. A tap on a row goes through choose() or
 * handOver() to address(), and the answer goes to the UIVideo and, for handOver() on mobile, to
 * the native player. UIVideo calls back before a start and on a full-screen tap.
 */
import { FNative } from '#core/native/native.ts';
import { observable } from '#engine/observable.ts';
import { Scene } from '#engine/view.tsx';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { type CourseDetail, SERIES } from '#protocol/replies/courses.ts';
import { cx } from '#ui/kit/classes.ts';
import { Page } from '#ui/kit/page.tsx';
import { Pending } from '#ui/kit/status.tsx';
import { uicenter } from '#ui/uicenter.ts';
import { ScrollingLine } from '#ui/widgets/long-content.tsx';
import { DTeachCourse, DVideo } from '../api.ts';
import { LandscapeScreen } from '../landscape.ts';
import { NIGHT } from '../parts.tsx';
import css from './player.module.css';
import { type Lesson, UIVideoListItem } from './rows.tsx';
import { UIVideo } from './video.tsx';

export interface VideoInfoData {
  courseId: Id;
  videoIndex?: number;
  /** The second to start at. */
  videoTime?: number;
}

export class UIVideoInfo extends LandscapeScreen<VideoInfoData> {
  @observable private courseDetail: CourseDetail | undefined;
  @observable private videoList: readonly Lesson[] = [];
  @observable private failed = false;
  /**
   * The lesson asked for last. It runs ahead of heldId while an address is on its way, and falls
   * back to it if the request fails.
   */
  private videoId: Id | undefined;
  /** The lesson whose film is in the box: what is watched there is this one. */
  private heldId: Id | undefined;
  /** Counts the address requests: only the latest one's answer is wanted. */
  private asked = 0;
  private readonly video = new UIVideo();

  override onLoadCompleted(): void {
    const { video } = this;
    this.courseDetail = this.heldId = undefined;
    video.isWindow = false;
    video.setControlVisible(false);
    // Must be set before a film is loaded, since UIVideo.play() does nothing without it.
    video.playCallBack = () => this.mayPlay();
    video.windowClick = (isWindow) => this.switchMode(isWindow);
    this.onRelease(() => video.release());
    // He would hear it over his game.
    this.listen(uicenter.events, 'changed', () => uicenter.isCovered(this) && video.pause());
    void this.load();
  }

  private async load(): Promise<void> {
    const { courseId, videoIndex = 0, videoTime = 0 } = this.data;
    this.failed = false;
    const reply = await this.busy(DTeachCourse.reqDetail(courseId));
    const course = reply.ok ? reply.data : undefined;
    this.failed = !course;
    if (!course) return;
    this.courseDetail = course;
    this.video.cover = course.cover;
    const lessons = (course.courseType === SERIES && course.videoList) || [];
    // An empty list or an index past its end leaves this undefined, and the course is then shown
    // as a single film.
    const first = lessons[videoIndex];
    if (first) {
      this.videoList = lessons;
      // An unbought series loads its lesson too, but no row is marked as playing.
      this.makeCurrent(first.videoId, Boolean(course.isBuy));
      return this.playCurrent(videoTime);
    }
    this.videoId = course.videoId;
    this.videoList = [{ name: course.title ?? '', videoId: course.videoId, watchStatus: 0, isPlay: true }];
    this.heldId = this.videoId;
    this.video.load(course.url ?? '', true, videoTime);
  }

  /**
   * Replaces the rows by copies, so a lesson object taken from the old list no longer matches by
   * identity afterwards.
   */
  private makeCurrent(videoId: Id | undefined, marked = true): void {
    this.videoId = videoId;
    this.videoList = this.videoList.map((lesson) => ({ ...lesson, isPlay: marked && lesson.videoId === videoId }));
  }

  /**
   * The current lesson's address; nothing if another has been asked for meanwhile. After a failure the box keeps its
   * film, which is then the current one again.
   */
  private async address(): Promise<string | undefined> {
    // Two quick choices may get the numbers 4 and 5; the answer to 4 then finds the counter at 5
    // and is dropped, even if it comes last.
    const asked = ++this.asked;
    const { videoId } = this;
    const reply = await this.own(DVideo.reqVideoUrl(this.data.courseId, videoId));
    if (asked !== this.asked) return undefined;
    const url = reply.ok ? reply.data?.url : undefined;
    if (url === undefined) this.makeCurrent(this.heldId);
    else this.heldId = videoId;
    return url;
  }

  private async playCurrent(second: number): Promise<void> {
    const url = await this.address();
    if (url !== undefined) this.video.load(url, true, second);
  }

  private choose(lesson: Lesson): void {
    if (lesson.videoId === this.videoId) return;
    // Has to come before makeCurrent(), which copies the rows: after it no row would be ===
    // lesson.
    this.videoList = this.videoList.map((each) => (each === lesson ? { ...each, watchStatus: 1 } : each));
    this.makeCurrent(lesson.videoId);
    void this.playCurrent(0);
  }

  /**
   * On mobile the film goes to the native player, and the box follows it without playing. If the
   * box already has this address, the native player carries on at its second, for example 75 when
   * the element is at 75.8; another film starts at 0.
   */
  private async handOver(lesson: Lesson): Promise<void> {
    if (!FNative.isMobile) return this.choose(lesson);
    this.makeCurrent(lesson.videoId);
    const url = await this.busy(this.address());
    if (url === undefined) return;
    const second = url === this.video.url ? this.video.currentTime : 0;
    if (url === this.video.url) this.video.pause();
    else this.video.load(url, false);
    FNative.playVideo(url, second);
  }

  /** Every start counts as a watch. */
  private mayPlay(): boolean {
    const course = this.courseDetail;
    if (course?.isBuy) void DTeachCourse.reqPlayVideo(course.courseId, this.heldId);
    else uicenter.createWaitBox('请先购买此课程');
    return Boolean(course?.isBuy);
  }

  /**
   * The argument is the mode being left. Entering full screen on mobile pauses the box and hands
   * its address and second to the native player; leaving it, or a switch elsewhere, just flips the
   * layout.
   */
  private switchMode(isWindow: boolean): void {
    const { video } = this;
    if (isWindow || !FNative.isMobile) {
      video.isWindow = !isWindow;
      return;
    }
    video.pause();
    FNative.playVideo(video.url, video.currentTime);
  }

  /**
   * The lessons are inert in full screen, so keys can't reach the list behind the film.
   */
  private body({ courseName, isBuy }: CourseDetail) {
    return (
      <div class={css.theatre}>
        <div class={css.screen}>
          <Scene of={this.video} />
        </div>
        <section class={cx(NIGHT, css.lessons)} inert={this.video.isWindow}>
          <ScrollingLine name="panel_title" class={css.course} text={courseName} />
          <ul data-name="list_video">
            {this.videoList.map((lesson, index) => (
              <UIVideoListItem
                key={index}
                lesson={lesson}
                onChoose={() => this.choose(lesson)}
                onPlay={isBuy === 1 ? () => this.handOver(lesson) : undefined}
              />
            ))}
          </ul>
        </section>
      </div>
    );
  }

  render() {
    const waiting = <Pending failure={this.failed} onRetry={() => this.load()} />;
    return (
      <Page tone="teal" title={this.video.isWindow ? undefined : '课程学习'} bodyClass={css.body} bare>
        {this.courseDetail ? this.body(this.courseDetail) : waiting}
      </Page>
    );
  }
}

/*
 * Shows one course and leads the player to own it. load() fetches the detail; showCourse() puts it
 * up and then asks for the teacher, whose avatar and introduction fill in later. The button runs
 * operate(): a bought course opens its video, a free one is claimed, and a paid one goes to the
 * pay screen, by way of goOn() if it has an order. The pay screen's callback and the
 * LIVE_BUY_INFO_CHANGED event both run load() again, which brings the button up to date.
 */
import { CirclePlay } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { useRef } from 'preact/hooks';
import { Dispatcher, TEACH_LIVE_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { isPlayableKind } from '#protocol/kinds.ts';
import { CouponScene } from '#protocol/replies/coupons.ts';
import { EOrderType } from '#protocol/replies/course-orders.ts';
import type { CourseDetail, CourseTeacher } from '#protocol/replies/courses.ts';
import { Button } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Column, Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Avatar, Picture } from '#ui/kit/picture.tsx';
import { SCROLLS } from '#ui/kit/scrolls.ts';
import { Pending } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { useDragScroll } from '#ui/widgets/drag.ts';
import { DTeachCourse, DTeachUserData } from '../api.ts';
import { PriceRow } from '../dynamic-label.tsx';
import { LandscapeScreen } from '../landscape.ts';
import { DEducationOrderDetail } from '../orders/api.ts';
import { GamePlate, GoldTabs, NIGHT } from '../parts.tsx';
import css from './catalogue.module.css';
import { FreeTag } from './cells.tsx';
import { Illustrated } from './illustrated.tsx';

/**
 * `as const` keeps the values as literals. As plain strings they could not be assigned to
 * `courseTab`, which takes just these two.
 */
const COURSE_TABS = [
  { value: 'detail', label: '课程介绍', name: 'btn_detail' },
  { value: 'contents', label: '课程目录', name: 'btn_contents' },
] as const;

const AUTHOR_TABS = [
  { value: 'teacher', label: '老师介绍', name: 'btn_teach_info' },
  { value: 'school', label: '机构介绍', name: 'btn_organization_info' },
] as const;

function ContentsItem({ name }: { name: string | undefined }) {
  return (
    <Line name="ContentsItem" class={css.lesson} gap={16}>
      <CirclePlay size={32} aria-hidden />
      <Text name="label_video_name" clip>
        {name}
      </Text>
    </Line>
  );
}

/**
 * A component of its own because hooks need a function component, and the screen is a class.
 */
function TabPanel({ children }: { children: ComponentChildren }) {
  const panel = useRef<HTMLDivElement>(null);
  useDragScroll(panel);
  return (
    <div ref={panel} class={css.scroll} {...SCROLLS}>
      {children}
    </div>
  );
}

/**
 * The first match wins. An unbought course with an order reads 继续支付; one with no order reads 免费领取
 * if `isFree` is 1 and 立即购买 if it is 0.
 */
function operationText({ isBuy, isFree, orderNo }: CourseDetail): string {
  if (isBuy) return '观看课程';
  if (orderNo) return '继续支付';
  return isFree ? '免费领取' : '立即购买';
}

export class UIVideoDetail extends LandscapeScreen<{ courseId: Id }> {
  /**
   * While it is undefined, render() shows the waiting view in place of the course.
   */
  @observable private courseDetail: CourseDetail | undefined;
  /**
   * Arrives after the course or, when its request fails, not at all, so the views read it with
   * `?.`.
   */
  @observable private teacher: CourseTeacher | undefined;
  /**
   * Shows just while there is no course: when a later load fails, the course that is already up
   * stays.
   */
  @observable private failed = false;
  @observable private courseTab: 'detail' | 'contents' = 'detail';
  @observable private authorTab: 'teacher' | 'school' = 'teacher';

  override onLoadCompleted(): void {
    // Clears the course of an earlier opening, so that the waiting view shows until the new one is
    // there.
    this.courseDetail = this.teacher = undefined;
    this.courseTab = 'detail';
    this.authorTab = 'teacher';
    // A purchase made elsewhere changes `isBuy` and `orderNo`, on which the button depends.
    this.listen(Dispatcher, TEACH_LIVE_EVENT.LIVE_BUY_INFO_CHANGED, () => void this.load());
    void this.load();
  }

  private async load(): Promise<void> {
    // Cleared first, so that a retry goes from the failure back to waiting.
    this.failed = false;
    const reply = await this.busy(DTeachCourse.reqDetail(this.data.courseId));
    if (reply.ok && reply.data) this.showCourse(reply.data);
    else this.failed = true;
  }

  private showCourse(course: CourseDetail): void {
    this.courseDetail = course;
    // Not awaited: the course is on show before the teacher is known, and a failure here doesn't
    // touch it.
    void this.own(DTeachUserData.reqTeacher(course.uid)).then((reply) => {
      if (reply.ok && reply.data) this.teacher = reply.data;
    });
    // The player's own data is fetched if no screen has stored it yet. It belongs to DUser and not
    // to this screen, so the request isn't tied to the screen with own().
    if (DUser.teachInfo) return;
    void DTeachUserData.reqData().then((reply) => {
      if (reply.ok && reply.data) DUser.teachInfo = reply.data;
    });
  }

  private async operate(course: CourseDetail): Promise<void> {
    // Comes first, so that a bought course is not claimed or ordered again.
    if (course.isBuy === 1)
      return uicenter.show('VideoInfo', UILayer.sceneTop, { data: { courseId: this.data.courseId } });
    // A paid course that has an order number continues that order; without one a new purchase
    // begins.
    if (!course.isFree) return course.orderNo ? this.goOn(course, course.orderNo) : this.buy(course);
    const reply = await this.busy(DTeachCourse.reqFreeBuy(course.courseId));
    if (!reply.ok) return;
    // The claim may answer with the course as it now is, which saves a request. An empty answer
    // means that the detail has to be read again.
    if (reply.data) this.showCourse(reply.data);
    else await this.load();
  }

  /** An order that is continued has the price that its coupons gave it, which only the order tells. */
  private async goOn(course: CourseDetail, orderNo: string): Promise<void> {
    const reply = await this.busy(DEducationOrderDetail.getEducationOrderDetail(EOrderType.VEDIO_CLASS, orderNo));
    if (!reply.ok || !reply.data) return;
    // Closed after the order is known, so a failed request leaves the player on this screen. A new
    // purchase, by contrast, keeps the screen open under the pay screen.
    this.close();
    // With a list price of 100 and an order of 80, `pirce` becomes 80 while `listPrice` stays 100.
    this.buy(course, Number(reply.data.orderAmount));
  }

  /**
   * Opens the pay screen for a new or a continued order. Without a second argument the amount to
   * pay is the list price.
   */
  private buy({ id, courseId, orderNo, payType, price }: CourseDetail, pirce = price): void {
    // The order number decides two fields: without one, `orderId` is an empty string and `payment`
    // undefined; with one, the order goes on with the `payType` of the course.
    const data = {
      orderType: EOrderType.VEDIO_CLASS,
      classId: id,
      courseId,
      orderId: orderNo ?? '',
      payment: orderNo ? payType : undefined,
      pirce,
      listPrice: price,
      sceneId: CouponScene.videoCourse,
      // The pay screen can outlive this one, as goOn() closes it first, so the load is skipped
      // once the screen is shut.
      callBack: () => this.isOpen && this.load(),
    };
    uicenter.show('TeachSelectPay', UILayer.sceneTop, { data });
  }

  /**
   * The price is shown when `isFree` is exactly 0, and the free tag otherwise. The button runs
   * through oneAtATime(), so that a second tap doesn't start a second claim or order while the
   * first is under way.
   */
  private summary(course: CourseDetail) {
    const { cover, courseName, type, buyCount, teacherName, schoolName, isFree, price } = course;
    return (
      <div class={cx(NIGHT, css.summary)}>
        <Picture name="img_class" class={css.cover} src={cover} />
        <Column grow justify="space-between">
          <Line gap={14}>
            {isPlayableKind(type) && <GamePlate kind={type} size={56} />}
            <Text name="label_course" size="xl" bold clip>
              {courseName}
            </Text>
          </Line>
          <Line gap={14}>
            <Avatar name="img_header" src={this.teacher?.avatar} nickName={teacherName} size={48} />
            <Text name="label_teach_name" clip>
              {teacherName}
            </Text>
            <Text name="label_organization_name" tone="soft" clip>
              {schoolName}
            </Text>
          </Line>
          <Line gap={24}>
            <span data-name="label_price">{isFree === 0 ? <PriceRow yuan={price} large /> : <FreeTag />}</span>
            <Text name="label_learn" size="s" tone="soft" clip>{`${buyCount}人已购买`}</Text>
            <Button
              name="btn_operation"
              class={css.operation}
              onTap={() => this.oneAtATime(() => this.operate(course))}
            >
              {operationText(course)}
            </Button>
          </Line>
        </Column>
      </div>
    );
  }

  private contents({ videoList, title }: CourseDetail) {
    // A course without videos in its list counts as one lesson with the title of the course, so
    // the tip says 1 and not 0.
    const names = videoList?.length ? videoList.map(({ name }) => name) : [title];
    return (
      <div data-name="list_contents">
        <Text name="label_tip" size="s" tone="soft">{`共${names.length}节，领取或购买后可反复观看`}</Text>
        {names.map((name, index) => (
          <ContentsItem key={index} name={name} />
        ))}
      </div>
    );
  }

  /**
   * Each TabPanel has its tab as the key. A change of tab therefore builds a new panel, which
   * starts at the top and doesn't take over the scroll position of the other text.
   */
  private body(course: CourseDetail) {
    return (
      <div class={css.detail}>
        {this.summary(course)}
        <section class={cx(NIGHT, css.panel)}>
          <GoldTabs options={COURSE_TABS} value={this.courseTab} onChange={(tab) => (this.courseTab = tab)} />
          <TabPanel key={this.courseTab}>
            {this.courseTab === 'detail' ? (
              <Illustrated name="label_desc" json={course.description} />
            ) : (
              this.contents(course)
            )}
          </TabPanel>
        </section>
        <section class={cx(NIGHT, css.panel)}>
          <GoldTabs options={AUTHOR_TABS} value={this.authorTab} onChange={(tab) => (this.authorTab = tab)} />
          <TabPanel key={this.authorTab}>
            {this.authorTab === 'teacher' ? (
              <Illustrated name="label_teacher_desc" json={this.teacher?.introduce} />
            ) : (
              <p class={css.prose} data-name="label_organization_desc">
                {course.schoolDesc || '暂无介绍'}
              </p>
            )}
          </TabPanel>
        </section>
      </div>
    );
  }

  render() {
    // A retry needs no further step: load() sets `courseDetail`, and that replaces this view.
    const waiting = <Pending failure={this.failed} onRetry={() => this.load()} />;
    return (
      <Page tone="teal" title="课程详情" bare>
        {this.courseDetail ? this.body(this.courseDetail) : waiting}
      </Page>
    );
  }
}

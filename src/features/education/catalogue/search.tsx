/*
 * Searches teachers and courses for one text and shows the results under two tabs. search() copies
 * the typed text to `searched` and reloads both lists, so a change of tab needs no further search.
 * cancel() empties the field and hides the panel but keeps `searched`, and a tap on a tab then
 * brings the last results back.
 */
import { Search } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { SearchKind, type SearchPage } from '#protocol/replies/courses.ts';
import { Button } from '#ui/kit/button.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Page } from '#ui/kit/page.tsx';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { ELoadType } from '#ui/widgets/list-bottom-end.tsx';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { DTeachCourseList } from '../api.ts';
import { LandscapeScreen } from '../landscape.ts';
import { GoldTabs } from '../parts.tsx';
import css from './catalogue.module.css';
import { SearchCourseItem, SearchTeacherItem } from './cells.tsx';

const PAGE_SIZE = 20;

const TABS = [
  { value: SearchKind.teachers, label: '老师', name: 'btn_teacher' },
  { value: SearchKind.courses, label: '课程', name: 'btn_course' },
];

export class UISearch extends LandscapeScreen {
  @observable private typed = '';
  /** What the lists hold the results of. Later pages ask for it, whatever has been typed since. */
  @observable private searched: string | undefined;
  @observable private tab = SearchKind.teachers;
  /**
   * Whether the button beside the field cancels or searches.
   */
  @observable private canCancel = false;
  /**
   * Separate from `canCancel`, because a tap on a tab can bring the panel back while the button
   * still offers to search.
   */
  @observable private showsPanel = false;
  /**
   * The initialisers can call results() because it is a method of the class. Its callbacks read
   * `searched` when a list loads and not here.
   */
  private readonly teachers = this.results(SearchKind.teachers, (page) => page.teachers?.list);
  private readonly courses = this.results(SearchKind.courses, (page) => page.courseInfos?.list);

  override onLoadCompleted(): void {
    // Undefined means that nothing has been searched yet, so a tab shows the hint and not an empty
    // list.
    this.searched = undefined;
    this.tab = SearchKind.teachers;
    // The course rows tell whether a course is bought, which may have changed on the screen that
    // was on top. The teacher rows hold nothing of the kind.
    this.onReturn(() => this.courses.refresh());
    this.cancel();
  }

  /**
   * Both lists use the same request. `kind` tells it what to look for, and `rows` picks the
   * matching half of the reply.
   */
  private results<Row>(kind: SearchKind, rows: (page: SearchPage) => Row[] | undefined) {
    return new AdaptionList<Row, SearchPage | null>(this, {
      load: (page) => DTeachCourseList.reqSearch(this.searched ?? '', kind, page, PAGE_SIZE),
      // An empty reply is passed on as null, without looking for rows in it.
      rows: (page) => page && rows(page),
    });
  }

  private search(): void {
    // Has to come before the reloads, which send it. An empty field is searched too: '' differs
    // from undefined, so the panel shows.
    this.searched = this.typed;
    this.canCancel = this.showsPanel = true;
    this.teachers.reload();
    this.courses.reload();
  }

  private cancel(): void {
    this.typed = '';
    this.canCancel = this.showsPanel = false;
  }

  private selectTab(tab: SearchKind): void {
    this.tab = tab;
    // After a cancel this shows the results of the last search again, with no new request. Before
    // a first search the hint stays.
    this.showsPanel = true;
  }

  private panel() {
    if (!this.showsPanel || this.searched === undefined) return <p class={css.hint}>输入老师的名字，或想学的内容</p>;
    // The tab as key keeps the two lists from sharing one component, so the state of one doesn't
    // pass to the other.
    const shared = { key: this.tab, class: css.found, end: ELoadType.END };
    return this.tab === SearchKind.teachers ? (
      <PagedList {...shared} name="panel_teacher" list={this.teachers} columns={2} empty="没有找到这位老师">
        {(teacher) => <SearchTeacherItem teacher={teacher} />}
      </PagedList>
    ) : (
      <PagedList {...shared} name="panel_course" list={this.courses} columns={3} empty="没有找到相关课程">
        {(course) => <SearchCourseItem course={course} />}
      </PagedList>
    );
  }

  render() {
    // The header stays the same whether the hint or results are below it. Enter in the field
    // searches even while the button reads 取消, so a changed text can be sent without cancelling
    // first.
    const header = (
      <div class={css.searchRow}>
        <GoldTabs options={TABS} value={this.tab} onChange={(tab) => this.selectTab(tab)} />
        <Field
          name="input_search"
          search
          label="关键词"
          placeholder="搜索老师或课程"
          icon={Search}
          boxed
          value={this.typed}
          onInput={(text) => (this.typed = text)}
          onEnter={() => this.search()}
        />
        {this.canCancel ? (
          <Button name="label_cancel" variant="light" onTap={() => this.cancel()}>
            取消
          </Button>
        ) : (
          <Button name="btn_search" variant="gold" onTap={() => this.search()}>
            搜索
          </Button>
        )}
      </div>
    );
    return (
      <Page tone="teal" title="搜索" header={header} bare>
        {this.panel()}
      </Page>
    );
  }
}

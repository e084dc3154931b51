/*
 * Shows the courses of one game under a row of tags, with one paged list that serves them in turn.
 * chooseGame() fetches the tags of the game, puts the fixed ones in front and selects the first.
 * selectTag() then reloads the list, whose load() asks the selected shelf. The list reads
 * `selected` and `gameType` when it loads, so both must be set before a reload.
 */
import { Search } from 'lucide-preact';
import { Dispatcher, TEACH_LIVE_EVENT } from '#core/events.ts';
import { gameName } from '#core/games.ts';
import { firstOfEach } from '#core/util/distinct.ts';
import { observable } from '#engine/observable.ts';
import { View } from '#engine/view.tsx';
import { GameKind, PLAYABLE_KINDS } from '#protocol/kinds.ts';
import type { CoursePage, CourseRow, CourseTag } from '#protocol/replies/courses.ts';
import { Tap } from '#ui/kit/button.tsx';
import { Pending } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList, type PageReply, untilEmpty } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { DTeachCourseList, DVideoTags } from '../api.ts';
import { GamePlate, GoldTabs } from '../parts.tsx';
import css from './catalogue.module.css';
import { VideoCourseItem } from './cells.tsx';

/**
 * Also the measure by which `next` calls a page short.
 */
const PAGE_SIZE = 10;

/** A list goes on from the last course's `score`, or by its page number. */
interface Shelf {
  name: string;
  /**
   * Set for the lists that go on from a score. `next` treats their short pages differently.
   */
  byScore?: true;
  /**
   * Gets both ways of going on, and a shelf picks the one that its request understands.
   */
  load(at: { type: GameKind; page: number; score?: number }): Promise<PageReply<CoursePage>>;
}

const { reqNew, reqHot, reqAllOrFree, reqOtherCourseRecommend } = DTeachCourseList;

/**
 * Offered for each game, ahead of its own tags. The first argument of `reqAllOrFree` is 1 for the
 * free courses and 0 for the full range.
 */
const FIXED_TAGS: readonly Shelf[] = [
  { name: '新课推荐', byScore: true, load: ({ score, type }) => reqNew(score, PAGE_SIZE, type) },
  { name: '热门推荐', byScore: true, load: ({ score, type }) => reqHot(score, PAGE_SIZE, type) },
  { name: '免费推荐', load: ({ page, type }) => reqAllOrFree(1, page, PAGE_SIZE, type) },
  { name: '全部推荐', load: ({ page, type }) => reqAllOrFree(0, page, PAGE_SIZE, type) },
];

/**
 * Makes a shelf of a tag from the server. It goes on by page number, so `byScore` stays unset.
 */
const shelfOf = ({ id, name }: CourseTag): Shelf => ({
  name,
  load: ({ page, type }) => reqOtherCourseRecommend(page, PAGE_SIZE, id, type),
});

/** The catalogue of one game at a time. It fills the education hall. */
export class UITeachHomeVideoHall extends View {
  @observable private gameType = GameKind.go;
  @observable private tagArr: readonly Shelf[] = [];
  @observable private selected: Shelf | undefined;
  @observable private tagsFailure: string | undefined;
  private readonly list = new AdaptionList<CourseRow, CoursePage>(this, {
    load: async (page, held): Promise<PageReply<CoursePage>> => {
      // After ten courses the score of the tenth is sent. With none held the score is undefined,
      // and the list starts from its beginning.
      const request = this.selected?.load({ type: this.gameType, page, score: held.at(-1)?.score });
      // Without a tag there is nothing to ask, which counts as a good reply with no rows and not
      // as a failure.
      if (!request) return { ok: true, data: null };
      // A refresh says nothing of itself.
      return this.list.loading ? uicenter.lockWhile(this, request) : request;
    },
    // The reply is either the bare array or an object that has it in `list`.
    rows: (data) => (Array.isArray(data) ? data : data?.list),
    // A course that comes again on a later page is dropped, so the list holds an id once.
    arrange: (rows) => firstOfEach(rows, ({ id }) => id),
    next: (page) => {
      // The rows that came are compared with those that were new: ten rows with `added` 0 are a
      // repeat, and going on would bring them for ever. An empty page is left to untilEmpty().
      const { length } = page.rows;
      // A cursor of 0 brings the first page again.
      if (length > 0 && page.added === 0) return 'rest';
      // Seven rows on a list by page number give 'again'. The same seven on a list by score go to
      // untilEmpty(), as full and empty pages do.
      const isShort = length > 0 && length < PAGE_SIZE;
      return isShort && !this.selected?.byScore ? 'again' : untilEmpty(page);
    },
  });

  refresh(): Promise<void> {
    return this.list.refresh();
  }

  setGameType(kind: GameKind | undefined): void {
    // `||` and not `??`, so a kind of 0 becomes go as well.
    this.gameType = kind || GameKind.go;
  }

  onLoadCompleted(): void {
    // With the tags and the selection gone, courses() shows the waiting view until chooseGame() is
    // done.
    this.tagArr = [];
    this.selected = undefined;
    this.list.clearList();
    // A purchase can change which courses are marked as owned.
    this.listen(Dispatcher, TEACH_LIVE_EVENT.LIVE_BUY_INFO_CHANGED, () => this.list.reload());
    void this.chooseGame(this.gameType);
  }

  private async chooseGame(kind: GameKind): Promise<void> {
    // Set before the wait: it lights up the game at once and lets the test below recognise a late
    // reply.
    this.gameType = kind;
    this.tagsFailure = undefined;
    const reply = await this.own(DVideoTags.reqAllTags(kind));
    // If the player taps a second game while the tags of the first are loading, the first reply is
    // dropped here and can't replace the tags of the second.
    if (kind !== this.gameType) return;
    if (!reply.ok) {
      this.tagsFailure = reply.msg;
      return;
    }
    this.tagArr = [...FIXED_TAGS, ...(reply.data ?? []).map(shelfOf)];
    this.selectTag(FIXED_TAGS[0]);
  }

  private selectTag(tag: Shelf | undefined): void {
    // Set before the reload, because the list's load() reads it to know what to ask for.
    this.selected = tag;
    this.list.reload();
  }

  private courses() {
    // Having no selection covers both waiting and failure; `tagsFailure` tells the two apart.
    if (!this.selected) {
      const retry = () => this.chooseGame(this.gameType);
      return <Pending failure={this.tagsFailure} onRetry={retry} />;
    }
    return (
      <PagedList name="panel_course" class={css.shelf} list={this.list} columns={3} flush empty="暂无课程">
        {(course) => <VideoCourseItem course={course} />}
      </PagedList>
    );
  }

  render() {
    // The shelf itself is the value, so the selection goes by identity, and two tags with the same
    // name stay apart.
    const tags = this.tagArr.map((tag) => ({ value: tag, label: tag.name, name: 'TagItem' }));
    return (
      <div class={css.home}>
        <nav class={css.games} aria-label="棋类">
          {PLAYABLE_KINDS.map((kind) => (
            <Tap
              key={kind}
              name={`btn_game_${kind}`}
              selected={kind === this.gameType}
              onTap={() => this.chooseGame(kind)}
            >
              <GamePlate kind={kind} size={56} />
              {gameName(kind)}
            </Tap>
          ))}
        </nav>
        <div class={css.shelves}>
          <div class={css.tagRow}>
            <GoldTabs name="list_tag" options={tags} value={this.selected} onChange={(tag) => this.selectTag(tag)} />
            <Tap name="box_search" class={css.searchBox} onTap={() => uicenter.show('Search', UILayer.sceneTop)}>
              <Search size={30} aria-hidden />
              搜索
            </Tap>
          </div>
          {this.courses()}
        </div>
      </div>
    );
  }
}

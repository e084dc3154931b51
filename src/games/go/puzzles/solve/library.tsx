/*
 * Lists the problems a player met in contests, in two tabs for right and wrong answers, as pages
 * of small board pictures. Choosing a tab stores its number in `type` and reloads the list, whose
 * requests read `type` again. A tap on a problem opens the question screen and hands it a
 * callback, so that the list is loaded anew when the player comes back.
 */
import { dateFormat } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { type SolveRow, SolveTab } from '#protocol/replies/go-puzzles.ts';
import { Tap } from '#ui/kit/button.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { UISelectHeader } from '#ui/widgets/selectors.tsx';
import { ProblemPicture } from './picture.tsx';
import css from './solve.module.css';

const PAGE_SIZE = 20;
/**
 * The tab number indexes both this array and EMPTY and is also sent to the server, so their order
 * has to follow SolveTab.
 */
const TABS = ['答对的题', '答错的题'];
const EMPTY = ['还没有答对的题，去参加死活题挑战吧', '没有答错的题'];

function GoSolveLibItem({ row, callBack }: { row: SolveRow; callBack: () => void }) {
  const open = () => uicenter.show('GoSolveQuestion', UILayer.sceneTop, { data: { data: row, callBack } });
  return (
    <Tap name="item_problem" class={css.problem} onTap={open}>
      <ProblemPicture sgf={row.subject} />
      <Text name="label_time" size="s" tone="soft" center clip>
        {dateFormat(row.updateTime, 'yyyy-MM-dd HH:mm')}
      </Text>
    </Tap>
  );
}

export class UIGoSolveLibList extends Screen<{ index: number } | undefined> {
  @observable private type: number = SolveTab.right;
  private readonly list = new AdaptionList(this, {
    load: (page) => this.load(page),
    rows: (rows: readonly SolveRow[]) => rows,
  });

  override onLoadCompleted(): void {
    // `??` lets an opener ask for index 0 explicitly; opening without data shows the right
    // answers.
    this.showTab(this.data?.index ?? SolveTab.right);
  }

  private showTab(type: number): void {
    // The type has to be set before the reload, or the request would go out for the tab just left.
    this.type = type;
    this.list.reload();
  }

  /** The server counts its pages from 0. */
  private load(page: number) {
    // Page 1 goes out as 0 and page 3 as 2.
    return LHttpAPI.reqSolveLib(this.type, page - 1, PAGE_SIZE);
  }

  render() {
    const tabs = (
      <UISelectHeader
        name="box_header"
        class={css.tabs}
        items={TABS}
        selectIdx={this.type}
        onSelectItem={(tab) => this.showTab(tab)}
      />
    );
    return (
      <Page title="我的题库" bare header={tabs}>
        <PagedList name="panel_list" list={this.list} columns={2} end={false} empty={EMPTY[this.type]}>
          {(row) => <GoSolveLibItem row={row} callBack={() => this.list.reload()} />}
        </PagedList>
      </Page>
    );
  }
}

/*
 * The screen lists the puzzles a player has submitted in one game, each with a tag for its review
 * state. The rows come page by page from submissionList and are read anew at every showing; a
 * row's button opens its position in the editor.
 */
import { SquarePen } from 'lucide-preact';
import { ServerColor } from '#protocol/game.ts';
import { ReviewState, type SubmittedPuzzle } from '#protocol/replies/books.ts';
import { Tag } from '#ui/kit/badge.tsx';
import { IconButton } from '#ui/kit/button.tsx';
import { Row } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Screen } from '#ui/screen.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { type BookKind, openEditor } from './book.ts';
import css from './books.module.css';
import { submissionList, timeOf } from './lists.ts';

/**
 * The refused entry also serves as the fallback for states that are not in this table.
 */
const MARKS = {
  [ReviewState.waiting]: { tone: 'gold', text: '待审核' },
  [ReviewState.passed]: { tone: 'teal', text: '已审核' },
  [ReviewState.refused]: { tone: 'cinnabar', text: '未通过' },
} as const;

/** As it was in the library, but without an id: saving it makes a new book. */
function look({ type, title, chessBook, playerColor }: SubmittedPuzzle): void {
  // A puzzle with Black to move was turned from " w" to " b" when it was submitted, so this turns
  // it back: a text ending in 4K4 b becomes 4K4 w. Only the first match is replaced. Other puzzles
  // were sent unchanged.
  const original = playerColor === ServerColor.Black ? chessBook.replace(' b', ' w') : chessBook;
  openEditor({ type, id: null, title, chessBook: original });
}

function ChessIssueCecordItem({ puzzle }: { puzzle: SubmittedPuzzle }) {
  // Two fallbacks: a missing status and one without a mark are both shown as refused.
  const mark = MARKS[puzzle.status ?? ReviewState.refused] ?? MARKS[ReviewState.refused];
  return (
    <Row name="item_submission" card title={puzzle.title} detail={timeOf(puzzle)}>
      <Tag name="label_status" tone={mark.tone}>
        {mark.text}
      </Tag>
      <IconButton
        name="btn_look"
        class={css.rowAction}
        icon={SquarePen}
        size={36}
        label="查看"
        captioned
        onTap={() => look(puzzle)}
      />
    </Row>
  );
}

/** The puzzles that the player has submitted in one game. */
export class UIChessIssueRecord extends Screen<BookKind> {
  private readonly list = submissionList(this, () => this.data);

  override onLoadCompleted(): void {
    this.list.reload();
  }

  render() {
    return (
      <Page title="出题记录" backName="btn_close" bare>
        <PagedList list={this.list} empty="还没有出过题">
          {(puzzle) => <ChessIssueCecordItem puzzle={puzzle} />}
        </PagedList>
      </Page>
    );
  }
}

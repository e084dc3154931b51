/*
 * Sets up sudoku boards in mid-play for three exhibits: each grid in a choice of skins, a review,
 * and the input settings. All three start from underWay, which fills a generated puzzle and wires
 * the input to a play control, so the boards respond without a real game. Each exhibit keeps its
 * board in useMemo, so a redraw does not start the puzzle again.
 */
import { useEffect, useMemo, useState } from 'preact/hooks';
import { CSkinMgr, SKIN_STYLES } from '#core/skins.ts';
import { Sounds } from '#core/sound/sounds.ts';
import { ComSystemFun } from '#core/text/names.ts';
import { Owner } from '#engine/owner.ts';
import { ReviewBar } from '#play/screen/review-bar.tsx';
import { GameKind } from '#protocol/kinds.ts';
import { seededRandom } from '#rules/opponent.ts';
import { Difficulty, generatePuzzle } from '#rules/sudoku/generator.ts';
import { digitsOf, GRIDS, type Grid, gridOf } from '#rules/sudoku/grid.ts';
import { SudokuColor } from '#rules/sudoku/model.ts';
import { VARIANT_RULES } from '#rules/sudoku/variants.ts';
import { Tabs } from '#ui/kit/choice.tsx';
import { Card, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { InputChoices, PadChoice } from '../guide/choices.tsx';
import { UISudokuBoard } from './board.ts';
import { BoardView } from './board-view.tsx';
import { FSudokuPlayControl } from './play-control.ts';
import { DUEL_TOOLS, PlayPanel } from './play-panel.tsx';
import { ReviewStepper } from './review-stepper.ts';

/** A puzzle in mid-play: a few digits of either side, and some notes. */
function underWay(grid: Grid) {
  const board = new UISudokuBoard();
  const control = new FSudokuPlayControl(board);
  // The fixed seed makes the same grid give the same puzzle each time.
  const { puzzle, solution } = generatePuzzle(grid, Difficulty.Medium, seededRandom(3));
  // The board takes its shape and mode first, since the puzzle is then laid into its cells.
  board.initGameBoard(grid.gong, grid.mode);
  control.initBoard(puzzle);
  const digits = digitsOf(grid, solution);
  // Collected before the loop writes any digit, so turn counts through the cells that the puzzle
  // left blank.
  const blanks = board.cellArray.filter((cell) => cell.isEmpty);
  for (const [turn, cell] of blanks.entries()) {
    const digit = digits[cell.index] ?? 0;
    // Turns 0, 7, 14 and so on get the right digit as the player's own move. The number is set
    // first, because fill is handed only the cell.
    if (turn % 7 === 0) {
      cell.number = digit;
      control.fill(cell);
    }
    // Turns 3, 10, 17 and so on get the right digit in red, as the other side's move.
    if (turn % 7 === 3) board.showMovedCell(digit, cell.cellPoint.x, cell.cellPoint.y, SudokuColor.RED);
    // Turns 5, 14, 23 and so on get notes for 1, the right digit and the highest digit. Turn 14 is
    // also a multiple of 7, so that cell has a digit as well and the view shows the digit.
    if (turn % 9 === 5) for (const note of [1, digit, grid.digits]) cell.setNote(note, true);
  }
  board.canPlay = true;
  board.setPlayColor(SudokuColor.BLUE);
  // These two callbacks send input back to the same control, which keeps later moves and erasures
  // in its record.
  board.input.qucikClickPosCall = (cell) => control.fill(cell);
  board.input.clearCall = (cell) => control.erase(cell);
  return { board, control };
}

function Playable({ grid, skin }: { grid: Grid; skin: string }) {
  // Depends on the grid alone, so choosing another skin restyles the board and keeps the digits
  // already entered.
  const { board, control } = useMemo(() => underWay(grid), [grid]);
  return (
    <section
      data-name={`sudoku_${grid.gong}_${grid.mode}`}
      style={{
        display: 'grid',
        gap: '20px',
        padding: '12px 12px 32px',
        background: CSkinMgr.getGameBgStyleSkin(GameKind.sudoku, skin),
      }}
    >
      <Text size="s" center>
        {ComSystemFun.getSpecialModeCn(grid.mode)} {VARIANT_RULES[grid.mode]}
      </Text>
      <BoardView board={board} skin={skin} />
      <PlayPanel board={board} skin={skin} onAllClear={() => control.allClear()} />
    </section>
  );
}

export function SudokuBoards() {
  const [skin, setSkin] = useState<string>(SKIN_STYLES[0]);
  // Offers style2 and style3 besides the listed styles, so that they can be looked at here too.
  const options = [...SKIN_STYLES, 'style2', 'style3'].map((value) => ({
    value,
    name: value,
    label: CSkinMgr.getBoardStyleSkin(GameKind.sudoku, value).name,
  }));
  return (
    <Page title="数独盘面" tone="teal" bare header={<Tabs options={options} value={skin} onChange={setSkin} />}>
      <div style={{ overflowY: 'auto' }}>
        {GRIDS.map((grid, index) => (
          <Playable key={index} grid={grid} skin={skin} />
        ))}
      </div>
    </Page>
  );
}

export function SudokuReview() {
  // The stepper is given the same board that underWay filled, and replays on it what the control
  // recorded: the starting position and the moves joined by commas.
  const { board, stepper } = useMemo(() => {
    const { board, control } = underWay(gridOf());
    const stepper = new ReviewStepper(board);
    stepper.setReviewData(control.fen, control.totalMoveList.join());
    return { board, stepper };
  }, []);
  // The board is still, so its cells take no taps and the position is changed through the review
  // bar.
  return (
    <Page title="数独复盘" tone="teal">
      <BoardView board={board} still />
      <div>
        <ReviewBar review={stepper} moveSound={Sounds.piece.sudoku_move} />
      </div>
    </Page>
  );
}

/** The choices apply to the pad at once. */
export function SudokuInput() {
  const { board, control } = useMemo(() => underWay(gridOf()), []);
  // The owner lives as long as the exhibit. Releasing it on unmount ends the board's following of
  // the settings.
  useEffect(() => {
    const owner = new Owner();
    board.followSettings(owner);
    return () => owner.release();
  }, [board]);
  // Both panels act on one board, so a digit entered through either shows in the same place. The
  // second has the duel tools and no handler for clearing everything.
  return (
    <Page title="数独操作" tone="teal">
      <BoardView board={board} />
      <PlayPanel board={board} onAllClear={() => control.allClear()} />
      <PlayPanel board={board} tools={DUEL_TOOLS} />
      <Card>
        <PadChoice />
        <InputChoices />
      </Card>
    </Page>
  );
}

// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GobangColor } from '#rules/gobang/model.ts';
import { sgfCoordToPoint } from '#rules/sgf/coords.ts';
import { readGobangLine } from '../line.ts';
import { UIGobangBoard } from './gobang-board.ts';

/** Four stones in the middle column. */
function setUp() {
  // Set up before the board, so that `toasts` collects what the board tells the player.
  const { toasts } = new TestTable(GameKind.gobang);
  const board = new UIGobangBoard();
  board.showLine(readGobangLine('(;RL[1];B[hh];W[hg];B[hj];W[hf])'));
  board.startPlay(GobangColor.BLACK);
  // Sets the cursor directly and confirms, which skips the touch handling.
  const confirm = (points: string) => {
    for (const point of points.split(' ')) {
      board.selectPos = sgfCoordToPoint(point);
      board.confirmChoicePos();
    }
  };
  return { board, toasts, confirm };
}

// The stones stand on column h, so `ii` mirrors `gi` and is refused, while `hk` lies on the mirror
// line itself. Its second confirmation removes it. That leaves `gi` and `aa`, two of three, and
// nothing is sent until `ab` completes the set.
it('refuses stones and mirrored points, and takes back a candidate on the mirror line', () => {
  const { board, toasts, confirm } = setUp();
  const sent = vi.fn();
  board.hitPointCall = sent;
  board.setHitPoints(3);
  confirm('hh gi ii hk hk aa');
  expect(toasts).toEqual(['落子失败', '当前为对称点，不能落子']);
  expect(sent).not.toHaveBeenCalled();
  confirm('ab');
  expect([sent.mock.calls, board.canPlay]).toEqual([[['gi,aa,ab']], false]);
});

// In 'move' mode the refusal comes from `checkPieceExist`, which leaves the cursor where it is.
// Touching the same point again turns `choiced` off, so the touch counts as a new aim.
it('keeps a refused cursor, but is done with it until the point is touched again', () => {
  const { board, toasts, confirm } = setUp();
  confirm('hh');
  expect([toasts, board.selectPos, board.choiced]).toEqual([['此处已有落子'], { x: 7, y: 7 }, true]);
  board.onTouch(board.grid.coordToLocal({ x: 7, y: 7 }));
  expect([board.selectPos, board.choiced]).toEqual([{ x: 7, y: 7 }, false]);
});

// With `aa` and `ab` gone, `ac` and `ad` keep the indexes 3 and 4. `ae` is then the third one
// placed and also gets 3, so it sorts after `ac` and before `ad`. Three of five are placed, so the
// board goes on collecting.
it('letters candidates by their number, not by their age', () => {
  const { board, confirm } = setUp();
  board.setHitPoints(5);
  confirm('aa ab ac ad aa ab ae');
  expect(board.getHitPointStr()).toBe('ac,ae,ad');
});

// The white pass uses up number 2, so the stone at `cc` gets 3. The stone from `AB` has no number
// at all.
it('numbers the moves across a pass, and leaves set-up stones bare', () => {
  const { board } = setUp();
  board.showLine(readGobangLine('(;AB[aa];B[bb];W[];B[cc])'));
  expect(board.position.stones.map(({ number }) => number)).toEqual([undefined, 1, 3]);
});

/*
 * Shows a large and a small draughts board in each skin style, with a piece picked up on both. The
 * boards are live ones, driven through a `MovePicker` whose `play` callback does nothing, so the
 * position stays put.
 */
import { useMemo } from 'preact/hooks';
import { SKIN_STYLES } from '#core/skins.ts';
import { ServerColor } from '#protocol/game.ts';
import { readLine } from '../line.ts';
import { CheckersBoard } from './board.tsx';
import { MovePicker } from './move-picker.ts';

function sampleBoard(record: string, is64: boolean, picked: number) {
  const picker = new MovePicker();
  const { board } = picker;
  picker.follow({ line: readLine(record, { is64 }), bottom: ServerColor.White, canMove: true, play: () => false });
  // Works only after `follow`, which sets the board's size for `toGrid` and lets it take touches.
  board.onTouch(board.locate(board.toGrid(picked)));
  return board;
}

export function CheckersBoards() {
  const boards = useMemo(
    () => [
      sampleBoard('[FEN "W:W31-45,K48:BK3,6-20"] 1. 32-28 17-21', false, 34),
      sampleBoard('[FEN "W:W21-28,K30:BK3,5-12"] 1. c3-d4 f6-g5', true, 21),
    ],
    [],
  );
  return (
    <div
      style={{ display: 'grid', gap: 24, padding: 8, height: '100%', overflow: 'auto', background: 'var(--teal-700)' }}
    >
      {SKIN_STYLES.flatMap((style) =>
        boards.map((board) => <CheckersBoard key={`${style}${board.is64}`} board={board} skinStyle={style} />),
      )}
    </div>
  );
}

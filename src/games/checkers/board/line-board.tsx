/*
 * Connects a `MovePicker` to the screen: `LineBoard` feeds it each new view and draws its board,
 * and `RouteChoice` asks which way to capture when several routes share start and end. Both read
 * the picker's `routes` and `chosen`, so picking an option in the dialog redraws the numbered
 * trace on the board before the move is confirmed.
 */
import { X } from 'lucide-preact';
import { useLayoutEffect } from 'preact/hooks';
import { translate } from '#play/board/piece-layer.tsx';
import type { BoardView } from '#play/screen/face.ts';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { RadioGroup } from '#ui/kit/choice.tsx';
import { Scrim } from '#ui/kit/dialog.tsx';
import css from './board.module.css';
import { CheckersBoard } from './board.tsx';
import type { MovePicker } from './move-picker.ts';

/** The chosen route, with its landing squares in order. */
function RouteTrace({ picker: { board, routes, chosen } }: { picker: MovePicker }) {
  const route = routes[chosen];
  if (!route) return null;
  // `road` holds landing squares only, so the start is put in front. For 23x12x3 the line runs
  // through 23, 12 and 3, and the circles 1 and 2 stand on 12 and 3.
  const places = [route.from.square, ...route.road].map((square) => board.locate(board.toGrid(square)));
  return (
    <g class={css.route}>
      <polyline points={places.map(({ x, y }) => `${x},${y}`).join(' ')} opacity="0.8" />
      {places.slice(1).map((place, leg) => (
        <g key={leg} transform={translate(place)}>
          <circle r="20" />
          <text y="-1">{leg + 1}</text>
        </g>
      ))}
    </g>
  );
}

/** A board that follows a game's line and takes moves. Draw `RouteChoice` over the same screen. */
export function LineBoard({ picker, view }: { picker: MovePicker; view: BoardView }) {
  // A layout effect brings the board up to date before the browser paints the new view.
  useLayoutEffect(() => picker.follow(view), [picker, view]);
  // Kept apart from the effect above, whose cleanup would run on each new view: the board is
  // cleared only on unmount or for another picker.
  useLayoutEffect(() => () => picker.clear(), [picker]);
  return (
    <CheckersBoard board={picker.board}>
      <RouteTrace picker={picker} />
    </CheckersBoard>
  );
}

export function RouteChoice({ picker }: { picker: MovePicker }) {
  const { routes, chosen } = picker;
  // The picker opens and closes the dialog by filling and emptying `routes`.
  if (routes.length === 0) return null;
  return (
    <Scrim clear>
      <div class={css.choice} role="dialog" aria-label="选择吃子路线" data-name="more_select">
        <header>
          <h2>选择吃子路线</h2>
          <Button name="btn_confirm" small onTap={() => picker.moreSelect(chosen)}>
            确定
          </Button>
          <IconButton name="btn_close" icon={X} label="关闭" onTap={() => picker.cancelSelect()} />
        </header>
        <RadioGroup
          class={css.routes}
          label="吃子路线"
          columns={routes.some(({ road }) => road.length > 4) ? 1 : 2}
          options={routes.map(({ cmd }, value) => ({ value, label: cmd }))}
          value={chosen}
          onChange={(index) => (picker.chosen = index)}
        />
      </div>
    </Scrim>
  );
}

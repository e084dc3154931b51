/*
 * Draws one game of the live list, with its title, watchers and both sides, and opens it for
 * watching on a tap. An ended game shows a seal and its result between the sides; other games show
 * the versus part there.
 */
import { useLayoutEffect, useRef } from 'preact/hooks';
import { useOwner } from '#engine/view.tsx';
import { Side, Versus, Watchers } from '#halls/live/live-item.tsx';
import { CGameMgr } from '#play/router.ts';
import { GameState, ServerColor } from '#protocol/game.ts';
import { isPlayableKind, type PlayableKind } from '#protocol/kinds.ts';
import type { GameRow } from '#protocol/replies/game-lists.ts';
import { HallResLoad } from '#ui/hall-table.ts';
import { Tap } from '#ui/kit/button.tsx';
import { uicenter } from '#ui/uicenter.ts';
import css from './live.module.css';
import { resultOf } from './result.ts';

const SCROLL_TICK = 100;
const SCROLL_STEP = 5;

const SEALS = { win: '胜', peace: '和', other: '终' };

/** Runs from right to left when it is too long for its place. */
function Title({ text }: { text: string | undefined }) {
  const owner = useOwner();
  const label = useRef<HTMLSpanElement>(null);
  // Runs after the DOM is updated and before painting, so the widths measured are those of the new
  // text. A label that fits starts no timer.
  useLayoutEffect(() => {
    const element = label.current;
    const room = element?.parentElement?.clientWidth ?? 0;
    if (!element || element.offsetWidth <= room) return;
    let x = 0;
    owner.every(SCROLL_TICK, () => {
      // With a label 300 wide in a room of 200, x falls in steps of 5 from 0 to -305, when the
      // text has left on the left side. The next tick puts it at 200, just outside the right edge.
      x = x < -element.offsetWidth ? room : x - SCROLL_STEP;
      element.style.translate = `${x}px`;
    });
    // Lets go of the timer before another text starts its own, so two never move the title at
    // once.
    return () => owner.release();
  }, [text]);
  return (
    <span class={css.title}>
      <span key={text} ref={label}>
        {text}
      </span>
    </span>
  );
}

function startWatch(id: string, kind: PlayableKind): void {
  uicenter.showPreLoadUI(HallResLoad.getGameResType(kind), () => CGameMgr.startWatch(id, kind));
}

export function UILiveHallListItem({ game }: { game: GameRow }) {
  const kind = game.t;
  // A kind that cannot be played here draws nothing, and past this line the type is narrow enough
  // for startWatch.
  if (!isPlayableKind(kind)) return null;
  const result = game.s === GameState.Ended ? resultOf(kind, game) : undefined;
  // Without players both sides get undefined.
  const [left, right] = game.pp ?? [];
  return (
    <Tap name="live_item" class={css.item} onTap={() => startWatch(game.id, kind)}>
      <span class={css.head}>
        <Title text={game.tt} />
        <Watchers count={game.rn} />
      </span>
      <Side kind={kind} record={left} otherColor={ServerColor.White} winner={result?.winner} />
      {result ? (
        <span class={css.result} data-status={result.status}>
          <span class={css.seal} aria-hidden>
            {SEALS[result.status]}
          </span>
          <span data-name="label_result">{result.text}</span>
        </span>
      ) : (
        <Versus of={game.pp} />
      )}
      <Side kind={kind} record={right} otherColor={ServerColor.White} winner={result?.winner} />
    </Tap>
  );
}

import type { ComponentChildren } from 'preact';
import { useId, useLayoutEffect, useRef, useState } from 'preact/hooks';
import { stage } from '#engine/stage.ts';
import { useOwner } from '#engine/view.tsx';
import { Animation } from '../anim/animation.tsx';
import { SkeAnimPath } from '../anim/skeletons.tsx';
import { Button } from '../kit/button.tsx';
import css from './guidance.module.css';

export interface DGuidanceClick {
  /** The `data-name` of the control to cut out. The hole follows it on a screen of any shape. */
  target: string;
  round?: boolean;
  clickFun?: () => unknown;
}

export interface DGuidance {
  /** The hand and the hint point at the first. */
  arrClick: readonly DGuidanceClick[];
  text: string;
  /** For a choice between several holes: the hint stands under the last, or else over the first, so that it covers none. */
  hintBelowAll?: boolean;
  bgAlpha?: number;
  picture?: ComponentChildren;
  jumpShow?: boolean;
  jumpCallFun?: () => unknown;
}

interface Hole {
  area: DGuidanceClick;
  /** What the control under it is called. */
  label: string;
  x: number;
  y: number;
  width: number;
  height: number;
  radius: number;
}

const MARGIN = 8;
/** Room for the hand between a hole and the hint. */
const HINT_GAP = 90;
const HINT_HEIGHT = 100;

function holesOf(areas: readonly DGuidanceClick[], overlay: HTMLElement): Hole[] {
  const screen = overlay.closest('[data-screen]') ?? overlay.parentElement;
  const origin = stage.boxOf(overlay);
  // The overlay may itself be scaled, as in a dialog that is still opening.
  const scale = origin.width / overlay.clientWidth || 1;
  return areas.flatMap((area) => {
    const control = screen?.querySelector(`[data-name="${area.target}"]`);
    if (!control) return [];
    const box = stage.boxOf(control);
    const side = Math.max(box.width, box.height);
    const width = (area.round ? side : box.width) / scale + 2 * MARGIN;
    const height = (area.round ? side : box.height) / scale + 2 * MARGIN;
    const x = (box.x - origin.x + box.width / 2) / scale - width / 2;
    const y = (box.y - origin.y + box.height / 2) / scale - height / 2;
    const label = control.getAttribute('aria-label') ?? control.textContent;
    return { area, label, x, y, width, height, radius: area.round ? width / 2 : 28 };
  });
}

function contains({ area, x, y, width, height, radius }: Hole, point: { x: number; y: number }): boolean {
  if (area.round) return Math.hypot(point.x - x - radius, point.y - y - radius) <= radius;
  return point.x >= x && point.x <= x + width && point.y >= y && point.y <= y + height;
}

/** A step of the first-use guide. A screen draws it last, and takes it away in `onClose`, which runs before any action. */
export function UIGuidance({ step, onClose }: { step: DGuidance; onClose: () => void }) {
  const overlay = useRef<HTMLDivElement>(null);
  const owner = useOwner();
  const mask = useId();
  const [holes, setHoles] = useState<readonly Hole[]>([]);
  useLayoutEffect(() => {
    const measure = () => overlay.current && setHoles(holesOf(step.arrClick, overlay.current));
    overlay.current?.parentElement
      ?.querySelector(`[data-name="${step.arrClick[0]?.target}"]`)
      ?.scrollIntoView({ block: 'nearest' });
    measure();
    // Controls move while their screen slides in and while its data arrives.
    owner.every(150, measure);
    return () => owner.release();
  }, [step]);

  const run = (actions: readonly ((() => unknown) | undefined)[]) => {
    onClose();
    for (const action of actions) action?.();
  };
  const tap = (event: MouseEvent, hole: Hole) => {
    const point = stage.toLocal(event, overlay.current ?? undefined);
    run(holes.filter((other) => other === hole || contains(other, point)).map(({ area }) => area.clickFun));
  };
  const [first] = holes;
  const height = overlay.current?.clientHeight ?? stage.height;
  const anchor = step.hintBelowAll ? holes.at(-1) : first;
  const isCramped = anchor && anchor.y + anchor.height + HINT_GAP + HINT_HEIGHT > height;
  const above = first && (isCramped || first.y + first.height / 2 > height / 2);
  const hintPlace =
    anchor && (above ? { bottom: `${height - first.y + 32}px` } : { top: `${anchor.y + anchor.height + HINT_GAP}px` });
  return (
    <div ref={overlay} class={css.overlay} role="dialog" aria-label="新手引导" data-name="guidance">
      <svg class={css.dimming} aria-hidden="true">
        <mask id={mask}>
          <rect width="100%" height="100%" fill="#fff" />
          {holes.map(({ area, label: _, radius, ...box }) => (
            <rect key={area.target} {...box} rx={radius} />
          ))}
        </mask>
        <rect width="100%" height="100%" opacity={step.bgAlpha ?? 0.7} mask={`url(#${mask})`} />
      </svg>
      {holes.map((hole) => (
        <button
          key={hole.area.target}
          type="button"
          class={css.hole}
          aria-label={hole.label || step.text}
          data-name={`guide_${hole.area.target}`}
          style={{
            left: `${hole.x}px`,
            top: `${hole.y}px`,
            width: `${hole.width}px`,
            height: `${hole.height}px`,
            borderRadius: `${hole.radius}px`,
          }}
          onClick={(event) => tap(event, hole)}
        />
      ))}
      <div class={css.hint} style={hintPlace}>
        {step.picture}
        {step.text}
      </div>
      {first && (
        <div
          class={css.hand}
          style={{ left: `${first.x + first.width * 0.6}px`, top: `${first.y + first.height * 0.6}px` }}
        >
          <Animation of={SkeAnimPath.guidance_hand} loop scale={0.8} />
        </div>
      )}
      {/* With no hole to tap there would be no way out. */}
      {(step.jumpShow || !first) && (
        <Button name="btn_jump" class={css.jump} variant="light" small onTap={() => run([step.jumpCallFun])}>
          跳过
        </Button>
      )}
    </div>
  );
}

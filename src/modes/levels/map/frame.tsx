/*
 * Draws what the maps have in common: the ground of the game's kind, the back and rank buttons
 * and, on request, the life bar. `mapControls` derives the button handlers from the data of the
 * screen, and a map spreads them into `MapFrame`. `leaveMap` runs the same back handler for the
 * back key, then makes sure that the map is closed.
 */
import { ChevronLeft, Trophy } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import type { PlayableKind } from '#protocol/kinds.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { LifeBar } from '../life.tsx';
import { SCENERY } from './backdrop.tsx';
import css from './map.module.css';
import type { MapData } from './model.ts';

interface MapFrameProps {
  kind: PlayableKind;
  showsLife: boolean;
  backAtFoot?: boolean;
  onBack: () => unknown;
  onRank: () => unknown;
  children: ComponentChildren;
}

/** A map fills the stage, and its controls float over it. */
export function MapFrame({ kind, showsLife, backAtFoot, onBack, onRank, children }: MapFrameProps) {
  return (
    <section class={css.map} style={{ background: SCENERY[kind].ground }} aria-label="关卡地图" data-opaque>
      {children}
      <IconButton
        name="btn_back"
        class={cx(css.control, backAtFoot ? css.foot : css.back)}
        icon={ChevronLeft}
        label="返回"
        onTap={onBack}
      />
      {showsLife && (
        <div class={css.life}>
          <LifeBar kind={kind} />
        </div>
      )}
      <IconButton name="btn_rank" class={cx(css.control, css.rank)} icon={Trophy} label="排行榜" onTap={onRank} />
    </section>
  );
}

/** The buttons of a map that a hall has configured. */
export function mapControls(map: Screen<MapData>): Pick<MapFrameProps, 'kind' | 'onBack' | 'onRank'> {
  const { typeData, sceneData } = map.data;
  const { type, backCallFun, rankCallFun } = sceneData;
  return {
    kind: type,
    // A hall's `backCallFun` takes the place of closing, so it must close the map itself if the
    // button is to do so. Its result is returned for `leaveMap` to await.
    onBack: () => (backCallFun ? backCallFun(map) : map.close()),
    onRank() {
      // An addition to the rank list, not a replacement for it: the list is shown either way.
      rankCallFun?.();
      const data = { bigPointCode: typeData.bigPointCode, gameType: type };
      uicenter.show('ComEndgameBigRank', UILayer.sceneTop, { data, group: uiCreateGroup.sudoku, tween: false });
    },
  };
}

/** For the back key, which leaves the map even if the list beneath cannot be read anew. */
export async function leaveMap(map: Screen<MapData>): Promise<void> {
  // Waits for a promise from the hall's handler before looking at `isOpen`. Without the check, a
  // map that the handler has already closed would be closed a second time.
  await mapControls(map).onBack();
  if (map.isOpen) map.close();
}

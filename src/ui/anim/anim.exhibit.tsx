/*
 * Shows the skeletons side by side for checking by eye: one page plays each clip of `SkeAnimPath`
 * once, the other loops the flight and arrival of the gifts.
 */
import { useState } from 'preact/hooks';
import { GIFTS } from '../art/gifts.tsx';
import { Button } from '../kit/button.tsx';
import { Line } from '../kit/layout.tsx';
import { Page } from '../kit/page.tsx';
import { Animation } from './animation.tsx';
import type { Skeleton } from './clip.ts';
import { giftSkeletons } from './gift-skeletons.tsx';
import { SkeAnimPath } from './skeletons.tsx';

const ALL: Skeleton[] = Object.values(SkeAnimPath);

export function Animations() {
  // Serves as the `key` of the line, so raising it mounts new `Animation`s, which play from the
  // start.
  const [round, setRound] = useState(0);
  return (
    <Page title="动画" footer={<Button onTap={() => setRound(round + 1)}>再放一遍</Button>}>
      <Line key={round} wrap gap={4}>
        {ALL.flatMap((skeleton, index) =>
          Object.keys(skeleton.clips).map((clip) => (
            <Animation
              key={`${index} ${clip}`}
              of={skeleton}
              animations={[clip]}
              scale={Math.min(1, 120 / skeleton.height)}
            />
          )),
        )}
      </Line>
    </Page>
  );
}

/**
 * Gifts are numbered from 1, hence `index + 1`. A number without skeletons adds nothing to the
 * page.
 */
export function GiftAnimations() {
  return (
    <Page title="礼物动画" tone="teal">
      <Line wrap gap={10}>
        {GIFTS.flatMap(({ name }, index) =>
          Object.entries(giftSkeletons(index + 1) ?? {}).map(([part, skeleton]) => (
            <Animation key={name + part} of={skeleton} loop scale={0.62} />
          )),
        )}
      </Line>
    </Page>
  );
}

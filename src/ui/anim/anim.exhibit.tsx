import { useState } from 'preact/hooks';
import { GIFTS } from '../art/gifts.tsx';
import { Button } from '../kit/button.tsx';
import { Line } from '../kit/layout.tsx';
import { Page } from '../kit/page.tsx';
import { Animation } from './animation.tsx';
import type { Skeleton } from './clip.ts';
import { giftSkeletons } from './gift-skeletons.tsx';
import { SkeAnimPath } from './skeletons.tsx';

const ALL: Skeleton[] = [
  ...Object.values(SkeAnimPath),
  ...GIFTS.flatMap((_, index) => giftSkeletons(index + 1)?.arrival ?? []),
];

export function Animations() {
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
              scale={Math.min(1, 96 / skeleton.height)}
            />
          )),
        )}
      </Line>
    </Page>
  );
}

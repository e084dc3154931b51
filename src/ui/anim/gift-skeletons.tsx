/*
 * Builds the skeletons of a gift on its way and on arrival, from its picture, colour and optional
 * remains. They are made once on loading, so repeated calls hand out the same objects and a
 * rendered `Animation` keeps its armature.
 */
import { GIFTS, type Gift } from '../art/gifts.tsx';
import { type Clip, fadeOut, keyed, pop, type Skeleton, sway } from './clip.ts';
import { Burst, Posed, Rays } from './shapes.tsx';

/**
 * Counted from 1, like the argument of `giftSkeletons`. Only this gift is mirrored when it flies
 * leftwards.
 */
const PLANE = 2;

function skeleton(gift: Gift, play: Clip): Skeleton {
  return { label: gift.name, width: 260, height: 260, clips: { play } };
}

function flight(gift: Gift, mirrored: boolean): Skeleton {
  return skeleton(gift, {
    duration: 600,
    // Both motions end as they began, by a full turn or a whole sway, so the loop shows no jump.
    draw: (t) => (
      <g transform={mirrored ? 'scale(-1 1)' : undefined}>
        <Posed turn={gift.remains ? t * 360 : sway(t) * 10}>{gift.picture}</Posed>
      </g>
    ),
  });
}

function arrival(gift: Gift): Skeleton {
  return skeleton(gift, {
    duration: 1400,
    // The burst runs 1.2 times as fast, so it is gone at `t` = 1 / 1.2, about 0.83, just before
    // the rest starts to fade at 0.85.
    draw: (t) => (
      <g opacity={fadeOut(t)}>
        {gift.remains ? (
          <Posed scale={1.6 * pop(t, 0.15)} y={keyed(t, [0.3, 0], [1, 22])}>
            {gift.remains}
          </Posed>
        ) : (
          <>
            <Rays t={t} radius={125} />
            <Posed scale={keyed(t, [0, 1], [0.2, 1.55], [0.35, 1.3])} turn={sway(t, 3) * 8 * (1 - t)}>
              {gift.picture}
            </Posed>
          </>
        )}
        <Burst t={t * 1.2} radius={115} colour={gift.colour} shape={gift.scatter} />
      </g>
    ),
  });
}

const ANIMATIONS = GIFTS.map((gift, index) => ({
  rightwards: flight(gift, false),
  leftwards: flight(gift, index + 1 === PLANE),
  arrival: arrival(gift),
}));

/** Gift 1 to 11: `flight` loops on the way, `arrival` plays once. */
export function giftSkeletons(gift: number, rightwards = true): { flight: Skeleton; arrival: Skeleton } | undefined {
  // Gift 1 is at index 0. Numbers outside the list, such as 0, give undefined.
  const animations = ANIMATIONS[gift - 1];
  return (
    animations && { flight: rightwards ? animations.rightwards : animations.leftwards, arrival: animations.arrival }
  );
}

/*
 * Builds the catalogue of plaques, glows, arrows and signs that screens play, as plain data. Each
 * entry has a width, a height and named clips, and a clip is a duration with a draw function that
 * turns the progress t into markup. Small factories make the families that share a look, and
 * SkeAnimPath files the results under the keys that callers use. The draw functions keep no state
 * between frames, so a picture depends on t and on what its factory was given. Progress is a
 * fraction of the clip, so changing a duration stretches every phase inside it.
 */
import { type Clip, fadeOut, keyed, pop, type Skeleton, sway } from './clip.ts';
import { ASH, Burst, CINNABAR, GOLD, LIGHT_GOLD, Plaque, Posed, Rays, STAR, TEAL } from './shapes.tsx';

/**
 * The colour doubles as the mood: ASH alone goes without rays and burst. Any other colour, even
 * another grey, counts as glad.
 */
const isGlad = (colour: string) => colour !== ASH;

/** A plaque that springs in and stays. */
function entrance(text: string, colour: string, rays = isGlad(colour)): Clip {
  // The rays argument governs the rays alone. With CINNABAR and rays set to false, as in
  // sudoku_exam_Over, the burst still plays, because it asks the colour again.
  return {
    duration: 900,
    // The burst has its own clock, which starts a fifth of the way in: t = 0.2 gives 0, t = 0.6
    // gives 0.5 and t = 1 gives 1. Before that the value is negative, from -0.25 up.
    draw: (t) => (
      <>
        {rays && (
          <Posed scale={pop(t, 0.6)}>
            <Rays t={t} radius={200} />
          </Posed>
        )}
        <Posed scale={pop(t, 0.45)}>
          <Plaque text={text} colour={colour} />
        </Posed>
        {isGlad(colour) && <Burst t={(t - 0.2) / 0.8} radius={200} colour={LIGHT_GOLD} />}
      </>
    ),
  };
}

/**
 * The counterpart of an entrance with the same text and colour. The rays stay outside the Posed,
 * so only the plaque bobs.
 */
function resting(text: string, colour: string): Clip {
  return {
    duration: 2400,
    draw: (t) => (
      <>
        {isGlad(colour) && <Rays t={t} radius={200} />}
        <Posed y={sway(t) * 5}>
          <Plaque text={text} colour={colour} />
        </Posed>
      </>
    ),
  };
}

function plaques(clips: Skeleton['clips']): Skeleton {
  // The height of 400 is exactly the diameter of the rays and the burst, which have radius 200 in
  // both kinds of plaque.
  return { width: 560, height: 400, clips };
}

/** A word that comes, stays a moment and goes. */
function cheer(text: string, colour: string, name = 'play'): Skeleton {
  // Only the drawing is borrowed; the entrance's own duration of 900 is dropped.
  const { draw } = entrance(text, colour);
  // The entrance runs in the first half, at its usual pace since half of 1800 is 900. From t = 0.5
  // on the cap holds its last frame, so t = 0.75 still draws progress 1, while fadeOut sets the
  // opacity of the whole group.
  return plaques({ [name]: { duration: 1800, draw: (t) => <g opacity={fadeOut(t)}>{draw(Math.min(1, t * 2))}</g> } });
}

/**
 * The box of the skeleton has to be twice this radius to hold the glow, as 520 is for 260.
 */
function halo(radius: number, colour?: string): Clip {
  return { duration: 2000, draw: (t) => <Rays t={t} radius={radius} colour={colour} /> };
}

function ripple(radius: number): Skeleton {
  // The ring grows from 55% to 100% of the radius, for 90 from 49.5 to 90. It is invisible at both
  // ends, so its jump back to the start can't be seen, nor can the stroke that would stick out of
  // the box at full size.
  const ring = (t: number) => (
    <circle
      r={radius * (0.55 + 0.45 * t)}
      fill="none"
      stroke={GOLD}
      stroke-width="7"
      opacity={keyed(t, [0, 0], [0.2, 1], [1, 0])}
    />
  );
  // The second ring runs half a cycle ahead and wraps round: at t = 0.7 it is drawn at 0.2. One
  // ring is therefore under way while the other vanishes.
  const draw = (t: number) => (
    <>
      <Rays t={t} radius={radius} />
      {ring(t)}
      {ring((t + 0.5) % 1)}
    </>
  );
  return { width: radius * 2, height: radius * 2, clips: { play: { duration: 1800, draw } } };
}

function twinkle(width: number, height: number): Skeleton {
  // Fractions of the box, measured from its centre, so one layout serves both sizes: -0.36 lies at
  // -54 in a width of 150 and at -115.2 in one of 320.
  const corners = [
    [-0.36, -0.34],
    [0.38, -0.2],
    [0.28, 0.36],
    [-0.38, 0.22],
  ] as const;
  // Each star is a quarter of a cycle ahead of the one before, so they don't swell together. The
  // sum isn't wrapped and reaches 1.75 for the last star, which sway has to accept.
  const draw = (t: number) =>
    corners.map(([x, y], index) => (
      <Posed key={index} x={x * width} y={y * height} scale={0.7 + 0.7 * sway(t + index / 4)}>
        <path d={STAR} fill="#f3c24f" />
      </Posed>
    ));
  return { width, height, clips: { play: { duration: 1600, draw } } };
}

function arrow(direction: 1 | -1): Skeleton {
  // The translation applies first and the mirroring after it, so the left arrow also nudges to the
  // left: a shift of 6 becomes -6.
  const draw = (t: number) => (
    <path
      d="M-14-18L2 0l-16 18M2-18L18 0L2 18"
      transform={`scale(${direction} 1) translate(${sway(t) * 6})`}
      fill="none"
      stroke={GOLD}
      stroke-width="6"
      stroke-linecap="round"
      stroke-linejoin="round"
    />
  );
  return { width: 60, height: 60, clips: { play: { duration: 1100, draw } } };
}

/**
 * A right answer gets the burst and stands still. A wrong one shakes sideways, with a strength
 * that rises from 0 at t = 0.2 to 14 at 0.35 and is back at 0 by 0.8.
 */
function verdict(stroke: string, colour: string, right: boolean): Clip {
  return {
    duration: 1200,
    // The mark is written by sliding a dash along it. A pathLength of 1 lets the same offsets fit
    // both the tick and the cross, whatever their real length. At 1.01 the path lies wholly in the
    // gap, and at 0, from t = 0.42, the dash covers it.
    draw: (t) => (
      <>
        {right && <Burst t={t} radius={170} colour={GOLD} />}
        <Posed scale={pop(t, 0.25)} x={right ? 0 : sway(t, 5) * keyed(t, [0.2, 0], [0.35, 14], [0.8, 0])}>
          <circle r="104" fill={colour} stroke={LIGHT_GOLD} stroke-width="7" />
          <path
            d={stroke}
            pathLength={1}
            stroke-dasharray="1 2"
            stroke-dashoffset={keyed(t, [0.12, 1.01], [0.42, 0])}
            fill="none"
            stroke="#fffdf8"
            stroke-width="22"
            stroke-linecap="round"
            stroke-linejoin="round"
          />
        </Posed>
      </>
    ),
  };
}

const stones: Clip = {
  duration: 1100,
  // One whole turn per clip, so the last frame matches the first and a repeat shows no jump. The
  // circle is about 276 long, which two dashes of 100 and two gaps of 38 fill almost exactly,
  // leaving two arcs.
  draw: (t) => (
    <Posed turn={t * 360}>
      <circle r="44" fill="none" stroke={GOLD} stroke-width="4" stroke-dasharray="100 38" />
      <circle cx="-20" r="17" fill="#22302f" stroke={GOLD} stroke-width="1.5" />
      <circle cx="20" r="17" fill="#fffdf8" stroke={GOLD} stroke-width="1.5" />
    </Posed>
  ),
};

const loudspeaker: Clip = {
  duration: 1000,
  // The outer wave lights up after the inner one, and both fade back to 0.2, where they began, so
  // a repeat is smooth. The colour comes from the surrounding text.
  draw: (t) => (
    <g fill="none" stroke="currentColor" stroke-width="4" stroke-linecap="round" stroke-linejoin="round">
      <path d="M-21-7h8l11-10v34l-11-10h-8z" fill="currentColor" />
      <path d="M7-8q6 8 0 16" opacity={keyed(t, [0, 0.2], [0.3, 1], [0.8, 1], [1, 0.2])} />
      <path d="M14-16q13 16 0 32" opacity={keyed(t, [0.3, 0.2], [0.6, 1], [0.8, 1], [1, 0.2])} />
    </g>
  ),
};

/** The fingertip is at the origin. */
const tappingHand: Clip = {
  duration: 1200,
  draw: (t) => {
    // The hand comes down by t = 0.35, rests until 0.55 and is back at 22 at the end, as at the
    // start. The ring begins to widen at 0.35 too, so it seems to spring from the touch; change
    // these times together.
    const lift = keyed(t, [0, 22], [0.35, 0], [0.55, 0], [1, 22]);
    return (
      <>
        <circle
          r={keyed(t, [0.35, 6], [1, 56])}
          fill="none"
          stroke={LIGHT_GOLD}
          stroke-width="6"
          opacity={keyed(t, [0.3, 0], [0.4, 1], [1, 0])}
        />
        <Posed x={lift} y={lift} turn={-24}>
          <path
            d="M-10 6a10 10 0 0 1 20 0v28q14-8 19 4q14-5 18 7q15-2 15 14v18q0 16-10 28H2L-30 66q-4-16 10-10l10 9z"
            fill="#fffdf8"
            stroke="#6b4420"
            stroke-width="4"
            stroke-linejoin="round"
          />
          <rect x="-2" y="102" width="58" height="18" rx="5" fill={CINNABAR} />
        </Posed>
      </>
    );
  },
};

/** The animations that screens play. Gifts are in `gift-skeletons.tsx`. */
export const SkeAnimPath = {
  load: { label: '加载中', width: 100, height: 100, clips: { play: stones } },
  go_WinOrPeace: plaques({
    weiqisl1: entrance('胜利', CINNABAR),
    weiqisl2: resting('胜利', CINNABAR),
    weiqihe1: entrance('和棋', TEAL),
    weiqihe2: resting('和棋', TEAL),
  }),
  go_Lose: plaques({
    weiqisb1: entrance('失败', ASH),
    weiqisb2: resting('失败', ASH),
    weiqiwx1: entrance('无效', ASH),
    weiqiwx2: resting('无效', ASH),
  }),
  go_Guang: ripple(90),
  go_Right_Err: {
    width: 360,
    height: 360,
    clips: {
      dui: verdict('M-50 2l34 36l66-74', '#35705a', true),
      cuo: verdict('M-40-40l80 80M40-40l-80 80', CINNABAR, false),
    },
  },
  sudoku_Start: cheer('开始对局', TEAL, 'newAnimation'),
  sudoku_Result: plaques({
    win: entrance('胜利', CINNABAR),
    draw: entrance('平局', TEAL),
    loss: entrance('失败', ASH),
    void: entrance('无效', ASH),
    over: entrance('答题结束', TEAL),
  }),
  sudoku_Guang: ripple(90),
  sudoku_exam_Over: plaques({
    chenggong1: entrance('挑战成功', CINNABAR, false),
    shibai1: entrance('挑战失败', ASH),
    kaohechenggong1: entrance('考核成功', CINNABAR, false),
    kaoheshibai1: entrance('考核失败', ASH),
  }),
  sudoku_exam_Guang: {
    width: 520,
    height: 520,
    clips: { guangxiaoliang: halo(260), guangxiaoan: halo(260, '#9db4b8') },
  },
  mall_btn_left: arrow(-1),
  mall_btn_right: arrow(1),
  homework_Success: cheer('作业完成', CINNABAR),
  teach_ani_zh: cheer('祝贺你', CINNABAR),
  teach_ani_bhx: cheer('别灰心', TEAL),
  teach_ani_kjxxl: cheer('课间休息', TEAL),
  teach_ani_skl: cheer('上课啦', TEAL),
  teach_ani_tbl: cheer('太棒啦', CINNABAR),
  teach_ani_xkl: cheer('下课啦', TEAL),
  hall_sign_item: twinkle(150, 180),
  hall_sign_item_7: twinkle(320, 180),
  laba: { label: '正在朗读', width: 52, height: 52, clips: { play: loudspeaker } },
  guidance_hand: { width: 240, height: 240, clips: { play: tappingHand } },
} satisfies Record<string, Skeleton>;

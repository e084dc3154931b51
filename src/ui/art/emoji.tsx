/*
 * Draws the emoji as faces on a grid of 48 units. Eyes, mouths and other features are made once
 * from small path helpers and combined in FACES, and Emoji sets the chosen features on a common
 * round head. The group in Emoji supplies ink, line width and round ends, so most features carry
 * only a shape and would look wrong outside it.
 */
import type { ComponentChildren } from 'preact';

const INK = '#5a3413';
const WATER = '#4aa8dd';
const RED = '#d9402b';

/**
 * Has no stroke or fill of its own and takes both from the group in Emoji.
 */
const line = (d: string) => <path d={d} />;
/**
 * Switches the inherited stroke off, which would otherwise put an ink outline around the shape.
 */
const solid = (d: string, fill = INK) => <path d={d} fill={fill} stroke="none" />;
/**
 * Mirrors the left half about the middle of the face: x becomes 48 - x, so an eye at 16.5 gets its
 * twin at 31.5. Pass only what belongs on the left.
 */
const pair = (left: ComponentChildren) => (
  <>
    {left}
    <g transform="matrix(-1 0 0 1 48 0)">{left}</g>
  </>
);
/**
 * The point (x, y) is the lower tip, and the notch lies 8 above it.
 */
const heart = (x: number, y: number) => solid(`M${x} ${y}c-9-6-5-13 0-8c5-5 9 2 0 8z`, RED);
/**
 * Here (x, y) is the upper tip, and the drop hangs 11 below it.
 */
const drop = (x: number, y: number) => solid(`M${x} ${y}c-7 9-3 11 0 11s7-2 0-11z`, WATER);

/**
 * The left eye. It also stands alone, in the face that winks with the other.
 */
const dot = <ellipse cx="16.5" cy="20" rx="2.4" ry="3.2" fill={INK} stroke="none" />;
const eyes = pair(dot);
/**
 * Since y grows downwards, a negative control point arches the eye upwards; shutEyes bends the
 * other way.
 */
const happyEyes = pair(line('M12 21q4.5-6 9 0'));
const shutEyes = pair(line('M12 21q4.5 4 9 0'));
/**
 * The white has to come before the pupil, or it would cover it.
 */
const wideEyes = pair(
  <>
    <circle cx="16" cy="20" r="5.5" fill="#fff" stroke="none" />
    {dot}
  </>,
);
const cheeks = pair(<ellipse cx="10.5" cy="28" rx="4" ry="2.6" fill="#f2846b" stroke="none" />);
const smile = line('M16 30q8 8 16 0');
const frown = line('M17 35q7-7 14 0');
/**
 * Painted from back to front: the dark mouth, then the teeth and the tongue inside it.
 */
const laugh = (
  <>
    {solid('M13 27h22c0 16-22 16-22 0z')}
    {solid('M15.5 28h17l-1 3.5h-15z', '#fff')}
    {solid('M18.5 36.5q5.5-4.5 11 0q-5.5 4.5-11 0z', '#f2846b')}
  </>
);

/**
 * The position is the emoji's number, so a face put in the middle would renumber all that follow;
 * add new ones at the end. EMOJI_COUNT is kept elsewhere and has to grow along. The label is what
 * a screen reader says, and skin replaces the usual yellow.
 */
const FACES: readonly { label: string; features: ComponentChildren; skin?: string }[] = [
  {
    label: '微笑',
    features: (
      <>
        {eyes}
        {smile}
      </>
    ),
  },
  {
    label: '大笑',
    features: (
      <>
        {happyEyes}
        {laugh}
      </>
    ),
  },
  {
    label: '笑哭',
    features: (
      <>
        {happyEyes}
        {laugh}
        {pair(drop(6, 21))}
      </>
    ),
  },
  {
    label: '害羞',
    features: (
      <>
        {shutEyes}
        {cheeks}
        {line('M20 32q4 3 8 0')}
      </>
    ),
  },
  {
    label: '喜欢',
    features: (
      <>
        {pair(heart(15.5, 25))}
        {smile}
      </>
    ),
  },
  {
    label: '调皮',
    features: (
      <>
        {dot}
        {line('M36 18l-7 3l7 2')}
        {solid('M20 32h10v4c0 7-10 7-10 0z', RED)}
        {line('M15 30q9 5 18 0')}
      </>
    ),
  },
  {
    label: '得意',
    features: (
      <>
        {pair(solid('M6 16h18v3h-2c0 10-14 10-14 0h-2z', '#22302f'))}
        {line('M18 34q9 3 14-4')}
      </>
    ),
  },
  {
    label: '思考',
    features: (
      <>
        {eyes}
        {line('M12 14h8M28 12q4-4 8 0M18 32l11 2')}
      </>
    ),
  },
  {
    label: '惊讶',
    features: (
      <>
        {wideEyes}
        <ellipse cx="24" cy="35" rx="4" ry="5" fill={INK} stroke="none" />
      </>
    ),
  },
  {
    label: '流汗',
    features: (
      <>
        {pair(line('M12 22h8'))}
        {line('M18 33h12')}
        {drop(39, 5)}
      </>
    ),
  },
  {
    label: '难过',
    features: (
      <>
        {eyes}
        {pair(line('M11 15q5 0 8-3'))}
        {frown}
      </>
    ),
  },
  {
    label: '大哭',
    features: (
      <>
        {pair(solid('M11 21h6v23l-6-4z', WATER))}
        {pair(line('M10 21q5-4 10 0'))}
        {solid('M19 37c0-13 10-13 10 0z')}
      </>
    ),
  },
  {
    label: '生气',
    skin: '#f58a5c',
    features: (
      <>
        {eyes}
        {pair(line('M11 13l10 5'))}
        {frown}
      </>
    ),
  },
  {
    label: '头晕',
    features: (
      <>
        {pair(line('M16 20c3 0 2 4-1 4c-6 0-5-9 1-9c4 0 6 3 5 6'))}
        {line('M15 34q3-4 6 0t6 0t6 0')}
      </>
    ),
  },
  {
    label: '困了',
    features: (
      <>
        {shutEyes}
        <circle cx="24" cy="34" r="2.5" />
        <path d="M35 3h9l-9 10h9" stroke="#17696b" />
      </>
    ),
  },
  {
    label: '亲亲',
    features: (
      <>
        {happyEyes}
        {cheeks}
        {line('M22 28c7 1 5 4 1 4.5c4 .5 6 3.5-1 4.5')}
        {heart(39, 40)}
      </>
    ),
  },
  {
    label: '加油',
    features: (
      <>
        {solid('M8 9h32l4 7h-40z', RED)}
        {pair(line('M12 20l8 3l-7 2'))}
        {solid('M17 30h14c0 11-14 11-14 0z')}
      </>
    ),
  },
  {
    label: '闭嘴',
    features: (
      <>
        {eyes}
        {line('M14 33h20M18 30v6M24 30v6M30 30v6')}
      </>
    ),
  },
];

/** Emoji 1 to 18. */
export function Emoji({ index, size = 48 }: { index: number; size?: number | string }) {
  // Numbers start at 1, so emoji 1 is FACES[0] and emoji 18 is FACES[17].
  const face = FACES[index - 1];
  // A number outside the list, such as 0 or 19, draws nothing rather than failing.
  if (!face) return null;
  // A number means pixels, so 48 becomes 48px. Text is used as it stands, which allows units such
  // as em that follow the surrounding type.
  const side = typeof size === 'number' ? `${size}px` : size;
  // Inline with a middle alignment, so that a face can stand within a line of text. The highlight
  // is painted before the features and never covers them.
  return (
    <svg
      role="img"
      aria-label={face.label}
      viewBox="0 0 48 48"
      style={{ display: 'inline-block', width: side, height: side, verticalAlign: 'middle' }}
    >
      <circle cx="24" cy="24" r="22" fill={face.skin ?? '#fbd25f'} stroke="#dd9c2b" stroke-width="1.5" />
      <path
        d="M9 15a17 17 0 0 1 15-9"
        fill="none"
        stroke="#fff"
        stroke-width="2.5"
        stroke-linecap="round"
        opacity="0.45"
      />
      <g fill="none" stroke={INK} stroke-width="2.4" stroke-linecap="round" stroke-linejoin="round">
        {face.features}
      </g>
    </svg>
  );
}

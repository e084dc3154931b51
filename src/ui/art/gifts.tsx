/*
 * Holds the gifts as data: a picture, a colour and, for some, the shape that scatters and what
 * remains after a throw. GiftPicture draws only the still picture; the other fields are for code
 * that animates a gift. A gift is known by its place in GIFTS, counted from 1. All shapes are
 * centred on the origin, so that they can be moved, turned and scaled without any correction.
 */
import type { ComponentChildren } from 'preact';

/**
 * Serves both as a scattering shape and, at 3.8 times the size, as the picture of a gift. Its
 * lower tip at 11 then lies at 41.8, still within 50. The outline grows along with it, which is
 * why the picture gives it a width of only 0.6: that becomes about 2.3, close to the 2.5 of the
 * other gifts.
 */
export const HEART = 'M0 11C-18-1-9-17 0-6C9-17 18-1 0 11z';
/**
 * About 21 high and pointed at the top. The flower and the tea share it, each scattering it in its
 * own colour.
 */
const PETAL = 'M0-11C8-4 7 8 0 10C-7 8-8-4 0-11z';
/**
 * The pointed end is at the bottom, at y = 12, and the round one at the top, since y grows
 * downwards.
 */
const DROP = 'M0 12C-9-2-6-9 0-9S9-2 0 12z';

/**
 * The order in GIFTS gives the number, so inserting or moving a gift changes what existing numbers
 * mean; add new ones at the end. The name is also the picture's label for screen readers, and has
 * to be unique because it is used as a key in lists.
 */
export interface Gift {
  name: string;
  /** Drawn within 50 of the origin. */
  picture: ComponentChildren;
  /** What scatters when it arrives. */
  colour: string;
  /**
   * Path text about the origin, not an element, so the user of it chooses fill, size and place.
   * Several gifts, such as the paper plane and the trophy, leave it out, so code that reads it has
   * to cope with undefined.
   */
  scatter?: string;
  /** What is left of a gift that is thrown. */
  remains?: ComponentChildren;
}

/**
 * A jagged blob that stays within 50 of the origin. The outline is a faint transparent black,
 * which darkens any fill, so one outline suits every colour. The bomb uses it twice, the inner one
 * at 0.6 of the size and turned by 25 degrees, so that the points of the two don't line up.
 */
const splash = (colour: string) => (
  <path
    d="M0-40q10 16 28 6q-2 18 18 24q-16 12-6 30q-20-2-26 22q-14-16-34-4q0-20-24-24q14-14 4-34q22 4 40-20z"
    fill={colour}
    stroke="#0002"
    stroke-width="2"
    stroke-linejoin="round"
  />
);
/**
 * A highlight along the given path. It names its own stroke and width, because some pictures put
 * it in a group whose outline colour it would otherwise inherit. Place it last in a picture, or
 * the body will cover it. It isn't scaled with the heart, so its path there is in full-size units.
 */
const shine = (d: string) => (
  <path d={d} fill="none" stroke="#fff" stroke-width="4" stroke-linecap="round" opacity="0.6" />
);

/** Gift 1 to 11. */
export const GIFTS: readonly Gift[] = [
  {
    name: '鲜花',
    colour: '#ee7f93',
    scatter: PETAL,
    picture: (
      <>
        <path d="M0 0q-4 24 2 46" fill="none" stroke="#35705a" stroke-width="5" stroke-linecap="round" />
        <path d="M0 38q6-22 30-18q-6 22-30 18M-1 32q-20 2-26-14q20-4 26 14" fill="#4f9a6c" />
        {[0, 72, 144, 216, 288].map((angle) => (
          <ellipse
            key={angle}
            cy="-18"
            rx="13"
            ry="16"
            fill="#ee7f93"
            stroke="#cf4f69"
            stroke-width="2"
            transform={`translate(0 -14) rotate(${angle})`}
          />
        ))}
        <circle cy="-14" r="10" fill="#fbd25f" stroke="#dd9c2b" stroke-width="2" />
      </>
    ),
  },
  {
    name: '纸飞机',
    colour: '#7cc4e8',
    picture: (
      <g stroke="#3c7fa6" stroke-width="2.5" stroke-linejoin="round">
        <path d="M-16 10l2 26l18-18z" fill="#7cb5d6" />
        <path d="M46-28L-46-4l30 14zM46-28L-8 14l30 16z" fill="#eaf6fd" />
        <path d="M46-28L-16 10l2 26l6-22z" fill="#a9d5ee" />
      </g>
    ),
  },
  {
    name: '爱心',
    colour: '#e8566a',
    scatter: HEART,
    picture: (
      <>
        <path d={HEART} transform="scale(3.8)" fill="#e04358" stroke="#b02a3e" stroke-width="0.6" />
        {shine('M-29-13q1-14 13-15')}
      </>
    ),
  },
  {
    name: '点赞',
    colour: '#f3c24f',
    picture: (
      <g stroke="#b9791f" stroke-width="2.5" stroke-linejoin="round">
        <path d="M-18-4q14-12 16-36q18-2 13 28h22q13 3 7 14q4 8-3 13q2 9-6 12q0 11-12 11h-37z" fill="#fbd25f" />
        <rect x="-42" y="-8" width="24" height="50" rx="5" fill="#17696b" stroke="#0f3d40" />
      </g>
    ),
  },
  {
    name: '香茶',
    colour: '#7fb27a',
    scatter: PETAL,
    picture: (
      <g stroke="#35705a" stroke-width="2.5" stroke-linecap="round">
        <ellipse cy="34" rx="44" ry="9" fill="#b0d0bd" />
        <path d="M-36-6q2 40 36 40t36-40z" fill="#dcebdd" />
        <ellipse cy="-6" rx="36" ry="9" fill="#c3b04e" />
        <path
          d="M-14-22q-7-6 0-12t0-10M2-22q-7-6 0-12t0-12M18-22q-7-6 0-12"
          fill="none"
          stroke="#9db4b8"
          stroke-width="3.5"
        />
      </g>
    ),
  },
  {
    name: '美酒',
    colour: '#e9b949',
    scatter: DROP,
    picture: (
      <>
        <path d="M-16-26C-52-12-42 34-20 44h40C42 34 52-12 16-26z" fill="#7a4524" stroke="#4a2812" stroke-width="2.5" />
        <path d="M-16-24l-8-18q24-10 48 0l-8 18z" fill="#b5301f" />
        <path d="M-18-25h36" stroke="#d9b36a" stroke-width="5" stroke-linecap="round" />
        <path d="M0-16l27 27l-27 27l-27-27z" fill="#c93b28" />
        <text y="20" font-size="26" text-anchor="middle" fill="#fff3d1" style={{ fontFamily: 'var(--font-brush)' }}>
          酒
        </text>
      </>
    ),
  },
  {
    name: '鸡蛋',
    colour: '#fbd25f',
    scatter: DROP,
    picture: (
      <>
        <path
          d="M0-42C22-42 34-6 34 10a34 33 0 0 1-68 0C-34-6-22-42 0-42z"
          fill="#f6dcb8"
          stroke="#c99e66"
          stroke-width="2.5"
        />
        {shine('M-21-4q3-20 14-27')}
      </>
    ),
    remains: (
      <>
        {splash('#fffdf8')}
        <circle r="17" fill="#f7b52c" />
      </>
    ),
  },
  {
    name: '番茄',
    colour: '#e2492f',
    scatter: DROP,
    picture: (
      <>
        <ellipse cy="6" rx="41" ry="35" fill="#e2492f" stroke="#a82b18" stroke-width="2.5" />
        <path d="M-2-42h6v12l20-2l-13 11l7 13l-18-9l-17 9l6-13l-14-10l21 1z" fill="#3f8a55" />
        {shine('M-31 6q0-12 8-18')}
      </>
    ),
    remains: (
      <>
        {splash('#e2492f')}
        <path d="M-12-6l4 6M10-12l-2 7M4 12l6 4" stroke="#fbd25f" stroke-width="5" stroke-linecap="round" />
      </>
    ),
  },
  {
    name: '炸弹',
    colour: '#f58a2c',
    picture: (
      <>
        <path d="M14-20q8-22 22-14" fill="none" stroke="#a87a44" stroke-width="4" />
        <path d="M6-28l20 13l-8 12l-20-13z" fill="#56625f" />
        <circle cx="-6" cy="12" r="33" fill="#2b3338" stroke="#77848a" stroke-width="1.5" />
        <path d="M38-48l3 9l9 3l-9 4l-3 9l-4-9l-9-4l9-3z" fill="#f58a2c" />
        {shine('M-28 8q2-14 15-18')}
      </>
    ),
    remains: (
      <>
        {splash('#f58a2c')}
        <g transform="rotate(25) scale(0.6)">{splash('#fde08a')}</g>
      </>
    ),
  },
  {
    name: '奖杯',
    colour: '#f3c24f',
    picture: (
      <g stroke="#b9791f" stroke-width="2.5" stroke-linejoin="round">
        <path d="M-26-30h-15q0 28 22 28M26-30h15q0 28-22 28" fill="none" stroke-width="5" />
        <path d="M-27-40h54q2 44-21 52v12l10 6h-32l10-6v-12q-23-8-21-52z" fill="#fbd25f" />
        <rect x="-25" y="30" width="50" height="14" rx="3" fill="#7a4524" stroke="#4a2812" />
        {shine('M-17-31q0 18 7 27')}
      </g>
    ),
  },
  {
    name: '灯笼',
    colour: '#f3c24f',
    picture: (
      <g stroke="#e9b949" stroke-width="2.5" stroke-linecap="round">
        <path d="M0-48v10M0 28v20M-6 34v13M6 34v13" />
        <ellipse cy="-5" rx="40" ry="30" fill="#d23a26" stroke="#8f1f12" />
        <ellipse cy="-5" rx="26" ry="30" fill="none" />
        <ellipse cy="-5" rx="9" ry="30" fill="none" />
        <path d="M-14-35h28M-14 25h28" stroke-width="8" />
      </g>
    ),
  },
];

/** The still picture of gift 1 to 11. */
export function GiftPicture({ gift: number, size = 100 }: { gift: number; size?: number }) {
  // The prop is called gift but holds a number, so it is renamed here to leave that name for the
  // entry. Number 1 is GIFTS[0] and number 11 is GIFTS[10].
  const gift = GIFTS[number - 1];
  // Numbers outside the list, such as 0 or 12, draw nothing, so the caller needs no check of its
  // own but may be left with an empty place.
  if (!gift) return null;
  // The view box runs from -50 to 50 both ways, which puts the origin in the middle. This is why a
  // picture has to keep within 50 of it: what lies further out is cut off. At a size of 94, one
  // unit is 0.94 of a pixel.
  return (
    <svg role="img" aria-label={gift.name} viewBox="-50 -50 100 100" width={size} height={size}>
      {gift.picture}
    </svg>
  );
}

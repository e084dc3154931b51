/*
 * Holds the built-in drawings for reward keys and shows a reward with its drawing as the fallback
 * of the picture. A key has to match an entry of ART exactly, path and extension included, or no
 * drawing is found.
 */
import type { VNode } from 'preact';
import { Picture } from '../kit/picture.tsx';

/**
 * Drawn around its own origin, so x and y are the centre of the coin within the 100 by 100
 * viewBox.
 */
const coin = (x: number, y: number) => (
  <g transform={`translate(${x} ${y})`}>
    <circle r="24" fill="#e9bd55" stroke="#a87a24" stroke-width="1.5" />
    <circle r="18" fill="none" stroke="#f6e2a8" stroke-width="1.5" />
    <path d="M-7-7H7V7H-7z" fill="#8a5f17" />
  </g>
);

/**
 * The order matters: the centres are closer than two radii of 24, so each later coin covers part
 * of the ones before it.
 */
const COINS = (
  <>
    {coin(50, 34)}
    {coin(29, 64)}
    {coin(71, 64)}
  </>
);

const ART: Readonly<Record<string, VNode>> = {
  'hall/gold10.png': COINS,
  'hall/img_reward_0.png': COINS,
  'hall/img_reward_1.png': (
    <g stroke="#1d6478" stroke-width="1.5" stroke-linejoin="round">
      <path d="M28 18h44l18 22-40 44-40-44z" fill="#6fc3d8" />
      <path d="M10 40h80M36 40l14 44 14-44-14-22z" fill="#c9eef6" />
    </g>
  ),
  'hall/img_reward_3.png': (
    <g stroke="#f0d89f" stroke-width="3" stroke-linecap="round">
      <path d="M35 12q15 7 30 0l-7 19q25 17 22 39-3 16-30 16T20 70q-3-22 22-39z" fill="#b5301f" stroke="none" />
      <path d="M39 31h22M50 31l-7 15M50 31l7 15" />
      <circle cx="50" cy="64" r="9" fill="none" />
    </g>
  ),
};

/** The shipped look of that key, if there is one. */
export function rewardArt(key: string): VNode | undefined {
  return (
    ART[key] && (
      <svg viewBox="0 0 100 100" aria-hidden="true">
        {ART[key]}
      </svg>
    )
  );
}

/** `skin` is a picture's address or the key of a shipped look. Anything else draws nothing. */
export function RewardPicture({ skin, class: className }: { skin: string; class?: string }) {
  // An unknown key gives undefined, and the empty span then takes the place of a drawing.
  return <Picture class={className} src={skin} fit="contain" fallback={rewardArt(skin) ?? <span />} />;
}

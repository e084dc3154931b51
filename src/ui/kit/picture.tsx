import type { ComponentChildren } from 'preact';
import { useState } from 'preact/hooks';
import { memo } from '#engine/memo.ts';
import { cx } from './classes.ts';
import css from './picture.module.css';

/** Only these can be fetched; any other text is the key of a shipped look. */
export function isPictureAddress(src: string | undefined): src is string {
  return src !== undefined && /^(https?:\/\/|\/|blob:|data:image\/)/.test(src);
}

interface PictureProps {
  src: string | undefined;
  alt?: string;
  fit?: 'cover' | 'contain';
  /** Drawn when there is no picture or it cannot be loaded; the wave motif by default. */
  fallback?: ComponentChildren;
  name?: string;
  class?: string;
}

/** A picture from a server, which never shows as broken. Its class gives it its size. */
export function Picture({ src, alt = '', fit = 'cover', fallback, name, class: className }: PictureProps) {
  const [failed, setFailed] = useState<string>();
  return (
    <span class={cx(css.picture, className)} data-name={name}>
      {isPictureAddress(src) && src !== failed ? (
        <img src={src} alt={alt} style={{ objectFit: fit }} draggable={false} onError={() => setFailed(src)} />
      ) : (
        (fallback ?? <span class={css.motif} />)
      )}
    </span>
  );
}

const GROUNDS = ['#35705a', '#71549b', '#86562c', '#3f517d', '#a8402c', '#1d6478'];

/** The first frame is a plain gold ring; the others add beads of their own colour. */
const FRAMES = [
  { ring: '#d9b36a', bead: '', beads: 0 },
  { ring: '#58b08c', bead: '#d7f3e4', beads: 4 },
  { ring: '#c9452f', bead: '#f0d89f', beads: 8 },
  { ring: '#6a86c9', bead: '#ffffff', beads: 6 },
  { ring: '#9a6fd0', bead: '#f0d89f', beads: 5 },
  { ring: '#e0a930', bead: '#fff3c9', beads: 12 },
] as const;

function Frame({ path }: { path: string | undefined }) {
  const number = Number(/(\d+)\.\w+$/.exec(path ?? '')?.[1] ?? 1);
  const { ring, bead, beads } = FRAMES[(number - 1) % FRAMES.length] ?? FRAMES[0];
  return (
    <svg class={css.frame} viewBox="-50 -50 100 100" aria-hidden="true">
      <circle r="48.5" fill="none" stroke={ring} stroke-width={beads ? 7 : 3} />
      {Array.from({ length: beads }, (_, index) => (
        <circle
          key={index}
          cy="-48.5"
          r="4.5"
          fill={bead}
          stroke={ring}
          transform={`rotate(${(360 * index) / beads})`}
        />
      ))}
    </svg>
  );
}

export interface AvatarProps {
  src?: string;
  /** Its first character stands in for a missing picture. */
  nickName?: string;
  /** A head frame's path, such as "headbox/headbox1.png". */
  frame?: string;
  size?: number;
  name?: string;
  class?: string;
}

export const Avatar = memo(({ src, nickName, frame, size = 88, name, class: className }: AvatarProps) => {
  const [initial = '棋'] = nickName ?? '';
  const background = GROUNDS[(initial.codePointAt(0) ?? 0) % GROUNDS.length];
  const letter = <span class={css.initial} style={{ background }} data-initial={initial} />;
  return (
    <span class={cx(css.avatar, className)} style={{ fontSize: `${size}px` }} data-name={name}>
      <Picture class={css.face} src={src} fallback={letter} />
      <Frame path={frame} />
    </span>
  );
});

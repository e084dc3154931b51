import type { CSSProperties } from 'preact';
import { GAMES } from '#core/games.ts';
import type { PlayableKind } from '#protocol/kinds.ts';

/** Gives everything inside an element the game's colour as `--game`. */
export const gameColor = (kind: PlayableKind): CSSProperties => ({ '--game': `var(--${GAMES[kind].key})` });

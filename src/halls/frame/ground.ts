import type { CSSProperties } from 'preact';
import { GAMES } from '#core/games.ts';
import type { PlayableKind } from '#protocol/kinds.ts';
import { BgmType } from '#ui/layers.ts';

/** Gives everything inside an element the game's colour as `--game`. */
export const gameColor = (kind: PlayableKind): CSSProperties => ({ '--game': `var(--${GAMES[kind].key})` });

export const gameMusic = (kind: PlayableKind): BgmType => BgmType[GAMES[kind].key];

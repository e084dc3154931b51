import { existsSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { GameKind } from '#protocol/kinds.ts';
import { refuse } from '../reply.ts';
import type { GamePlugin } from './plugin.ts';

const here = import.meta.dirname;
const files = readdirSync(here)
  .map((name) => join(here, name, 'plugin.ts'))
  .filter((file) => existsSync(file));

/** Every <name>/plugin.ts, so that a new game touches no shared file. */
export const PLUGINS: readonly GamePlugin[] = await Promise.all(
  files.map(async (file) => (await import(/* @vite-ignore */ pathToFileURL(file).href)).default),
);

export function pluginOf(kind: GameKind): GamePlugin {
  return PLUGINS.find((plugin) => plugin.kind === kind) ?? refuse('该游戏暂未开放');
}

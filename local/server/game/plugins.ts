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

/** Every <name>/plugin.ts, so that a new game touches no shared file. Empty until `loadPlugins`. */
export let PLUGINS: readonly GamePlugin[] = [];

/** Not awaited in this file: plug-ins import services that import it, and each would wait for the other for ever. */
export async function loadPlugins(): Promise<void> {
  PLUGINS = await Promise.all(
    files.map(async (file) => (await import(/* @vite-ignore */ pathToFileURL(file).href)).default),
  );
}

export function pluginOf(kind: GameKind): GamePlugin {
  return PLUGINS.find((plugin) => plugin.kind === kind) ?? refuse('该游戏暂未开放');
}

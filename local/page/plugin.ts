import type { Plugin } from 'vite';
import { LOCAL_SETTINGS_PATH } from '#protocol/deployment.ts';

/** Adds to every page of a local build what a release must not have: the local keys, SMS notices, the clock hook. */
export function localPage(): Plugin[] {
  const inject = (order: 'pre' | 'post', attrs: Record<string, string>): Plugin => ({
    name: `local-page-${order}`,
    transformIndexHtml: { order, handler: () => [{ tag: 'script', attrs, injectTo: 'head-prepend' }] },
  });
  // Only what goes in before the build is bundled.
  return [inject('pre', { type: 'module', src: '/local/page/main.ts' }), inject('post', { src: LOCAL_SETTINGS_PATH })];
}

import type { Plugin } from 'vite';

/** Adds main.ts to every page of a local build, so that the app itself holds no branch for it. */
export const localPage: Plugin = {
  name: 'local-page',
  transformIndexHtml: {
    order: 'pre',
    handler: () => [{ tag: 'script', attrs: { type: 'module', src: '/local/page/main.ts' }, injectTo: 'head' }],
  },
};

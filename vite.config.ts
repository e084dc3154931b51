import { defineConfig, type Plugin } from 'vite';
import { brushPieces } from './scripts/brush-pieces.ts';
import { versionedData } from './scripts/versioned-data.ts';
import { LOCAL_SETTINGS_PATH } from './src/protocol/deployment.ts';

const PAGES = ['index.html', 'multi.html'];
const LOCAL_PAGES = [...PAGES, 'phone.html', 'gallery.html'];

/** A local build gets its development keys from the local server. */
const localSettings: Plugin = {
  name: 'local-settings',
  transformIndexHtml: () => [{ tag: 'script', attrs: { src: LOCAL_SETTINGS_PATH }, injectTo: 'head-prepend' }],
};

/** Every browser that runs the app reads WOFF2, so the fonts' older copies stay out of the build. */
const woff2Only: Plugin = {
  name: 'woff2-only',
  enforce: 'pre',
  transform: {
    filter: { id: /@fontsource.*\.css$/ },
    handler: (css) => css.replace(/, url\([^)]+\.woff\) format\('woff'\)/g, ''),
  },
};

export default defineConfig(({ mode }) => {
  const release = mode === 'release';
  return {
    base: './',
    cacheDir: '.build/cache',
    plugins: [brushPieces, woff2Only, versionedData, !release && localSettings],
    worker: { format: 'es' },
    build: {
      target: ['chrome111', 'safari16.4', 'ios16.4', 'firefox114'],
      outDir: release ? 'dist' : '.build/app',
      emptyOutDir: true,
      manifest: true,
      assetsInlineLimit: (file) => (file.endsWith('.woff2') ? false : undefined),
      chunkSizeWarningLimit: 2000,
      rolldownOptions: { input: release ? PAGES : LOCAL_PAGES },
    },
  };
});

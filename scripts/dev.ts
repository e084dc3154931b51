import { existsSync } from 'node:fs';
import { createServer, type Plugin } from 'vite';
import { giveUp, HOST, PORT, printAddresses, serverFromEnvironment } from '#server/main.ts';
import { localPage } from '../local/page/plugin.ts';

const local = await serverFromEnvironment().catch(giveUp);
const pathOf = (url = '') => url.split('?')[0] ?? '';
const isPage = (path: string) => path.endsWith('.html') && existsSync(`.${path}`);

/** Whatever Vite does not know goes to the local server, so both share one origin. */
const localServer: Plugin = {
  name: 'local-server',
  configureServer(vite) {
    vite.httpServer?.on('upgrade', (request, socket, head) => {
      if (local.routes.upgrades.has(pathOf(request.url))) local.http.emit('upgrade', request, socket, head);
    });
    return () =>
      vite.middlewares.use((request, response, next) => {
        if (isPage(pathOf(request.url))) next();
        else local.http.emit('request', request, response);
      });
  },
};

const vite = await createServer({
  appType: 'mpa',
  // The scan for packages does not read tsconfig.json.
  optimizeDeps: { rolldownOptions: { transform: { jsx: { importSource: 'preact' } } } },
  plugins: [localPage, localServer],
  server: {
    host: HOST,
    port: PORT,
    strictPort: true,
    // A test run or a build beside this one must not reload the page.
    watch: { ignored: ['**/.build/**', '**/.screens/**', '**/dist/**'] },
    fs: { deny: ['.env*', '**/.git/**', '**/pinglan.db*'] },
  },
});
await vite.listen();
printAddresses();

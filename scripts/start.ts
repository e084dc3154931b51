import { HOST, PORT, printAddresses, serverFromEnvironment } from '#server/main.ts';
import { buildLocal } from './local-build.ts';

// One build a port, so that a second start does not pull the files from under the first.
const appDir = `.build/app-${PORT}`;

console.log('Building…');
await buildLocal(appDir);
const server = await serverFromEnvironment(appDir);
try {
  await server.listen(PORT, HOST);
  printAddresses();
} catch (error) {
  console.error(`Cannot listen on ${HOST}:${PORT}; choose another port with PORT=… (${error})`);
  process.exit(1);
}

import { once } from 'node:events';
import { createServer } from 'node:net';
import { giveUp, HOST, PORT, printAddresses, serve } from '#server/main.ts';
import { buildLocal } from './local-build.ts';

// One build a port, so that two servers do not pull the files from under each other.
const appDir = `.build/app-${PORT}`;

// Taken first: a second start must not touch the files of the server that it finds here.
const holder = createServer((socket) => socket.destroy());
try {
  await once(holder.listen(PORT, HOST), 'listening');
} catch (error) {
  console.error(`Cannot listen on ${HOST}:${PORT}; choose another port with PORT=… (${error})`);
  process.exit(1);
}
console.log('Building…');
await buildLocal(appDir);
holder.close();
await serve(appDir).catch(giveUp);
printAddresses();

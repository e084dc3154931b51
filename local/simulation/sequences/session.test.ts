// @vitest-environment happy-dom
import { it } from 'vitest';
import { CSocket } from '#net/socket/socket.ts';
import { Sessions } from '#server/accounts/sessions.ts';
import { Hub } from '#server/socket/hub.ts';
import { World } from '../world.ts';

it('a socket whose expired token could not be renewed at once logs in all the same', async () => {
  const world = await World.open();
  world.service(Sessions).expireAccess(world.me.playerId);
  world.line.doom('auth/refresh', 'answer lost');
  world.service(Hub).drop(world.me.playerId);
  await world.until(() => CSocket.checkLoginOff());
  await world.until(() => !CSocket.checkLoginOff());
});

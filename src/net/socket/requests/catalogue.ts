import type { Ask } from './ask.ts';
import { examRequests } from './exams.ts';
import { gameRequests } from './games.ts';
import { liveClassRequests } from './live-class.ts';
import { clubRequests, tableRequests } from './tables.ts';

/** Every request of the game socket. Body keys are the server's, misspellings included. */
export function requestCatalogue(ask: Ask) {
  return {
    ...gameRequests(ask),
    ...tableRequests(ask),
    ...examRequests(ask),
    ...clubRequests(ask),
    ...liveClassRequests(ask),
  };
}

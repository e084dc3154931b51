import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import type { Fields } from '#protocol/endpoints/endpoint.ts';
import type { Screen } from '#ui/screen.ts';

/** Stores fields of the profile, which reach `DUser` by the reply. A refusal is shown. */
export async function updateProfile(screen: Pick<Screen, 'busy'>, fields: Fields) {
  const reply = await screen.busy(LHttpAPI.playerUpdate_API(fields));
  if (!reply.ok) tellFailure(reply);
  return reply;
}

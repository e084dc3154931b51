import { DSecret } from '#core/config/config.ts';
import { PCrypto } from '#net/session/cipher.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';

const FULL_GRID = /^[1-9]{81}$/;

/** The solution in a sealed text. Where there is none, nothing could be judged, and the player is told. */
export async function openAnswer(screen: Pick<Screen, 'own'>, sealed = ''): Promise<string | undefined> {
  const answer = await screen.own(PCrypto.RSA_decode(sealed, DSecret.privateKey).catch(() => ''));
  if (FULL_GRID.test(answer)) return answer;
  uicenter.createWaitBox('题库数据不全,请联系客服');
  return undefined;
}

import type { Owner } from '#engine/owner.ts';
import type { GameKind } from '#protocol/kinds.ts';
import type { uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DGameCheck } from '../model/checks.ts';
import { CGameMgr } from '../router.ts';

// The start of a game is pushed once. Whoever may have missed it finds his game as the lobby does.

/** The id of the player's running game of that kind: empty when he has none, and nothing when nobody answers. */
export async function findOwnGame(owner: Owner, kind: GameKind): Promise<string | undefined> {
  const reply = await owner.own(DGameCheck.req());
  if (!reply.ok) return undefined;
  return (reply.data?.type === kind && reply.data.gameId) || '';
}

/** `waiting` holds the screens on which he has been waiting for it. */
export function enterOwnGame(gameId: string, kind: GameKind, waiting: uiCreateGroup): void {
  uicenter.clearGroup(waiting);
  CGameMgr.startWatch(gameId, kind, true);
}

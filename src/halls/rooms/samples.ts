/*
 * Opens this folder's screens with made-up data, and fetches the join rules for other samples.
 */
import { LHttpAPI } from '#net/http/api.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GAME_GROUPS, UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { showRules } from '../frame/entries.ts';

const room = { gameId: 'sample', gameKind: GameKind.sudoku };
const group = GAME_GROUPS[GameKind.sudoku];
/**
 * The confirm dialog shows the first entry as the inviter and the rest as a list of terms.
 */
const rules = ['听雨（三段）邀请你对战', '局时：10分钟', '输赢：500金币', '门票：50金币'];

/** The data of the games' set-up screens. */
export async function joinRules() {
  // A failed request yields an empty list, so callers need no error handling of their own.
  const reply = await LHttpAPI.reqJoinRule();
  return reply.ok ? reply.data : [];
}

export const samples: Samples = {
  UIGameRule: () => showRules(GameKind.cchess),
  ConfirmJoin: () => uicenter.show('ConfirmJoin', UILayer.dialog, { data: { ...room, rules, isInvite: false }, group }),
  // Having a friendId selects the waiting view, with a spinner in place of the room number.
  CreateRoomSuccess: () =>
    uicenter.show('CreateRoomSuccess', UILayer.dialog, { data: { ...room, roomCode: '', friendId: 'friend' }, group }),
};

/*
 * Opens the dialog for a created go room with fixed data, as a sample.
 */
import { GameKind } from '#protocol/kinds.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const data = { gameId: 'sample', gameKind: GameKind.go, roomCode: '208816' };

export const samples: Samples = {
  GoCreateRoomSuccess: () => uicenter.show('GoCreateRoomSuccess', UILayer.dialog, { data, group: uiCreateGroup.go }),
};

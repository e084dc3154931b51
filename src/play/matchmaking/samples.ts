/*
 * Opens the two waiting screens with made-up rules, so that they can be looked at without an
 * opponent.
 */
import { GameKind, RoomType } from '#protocol/kinds.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { enterRoom } from '../model/room.ts';

/** The rule has no id, so no search goes out. */
function wait(name: 'MatchFight' | 'MatchGame', gameType: GameKind): void {
  // The room must be entered before the screen is shown, because the screen reads its rule and
  // room type from `DRoom`.
  enterRoom(RoomType.FAST, { joinRule: { type: gameType, gameMinute: 600, stepSecond: 60, preStepTime: 30 } });
  uicenter.show(name, UILayer.sceneTop, { data: { gameType }, group: uiCreateGroup.match });
}

export const samples: Samples = {
  MatchFight: () => wait('MatchFight', GameKind.cchess),
  MatchGame: () => wait('MatchGame', GameKind.sudoku),
};

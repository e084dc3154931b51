/*
 * Holds what the puzzle screens share: the game kind, the layer group and a single Challenge. The
 * map, the chapter list and the result screens all go through these, so a level and its map open
 * in the same group.
 */
import { Challenge } from '#modes/levels/challenge.ts';
import { GameKind } from '#protocol/kinds.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

export const kind = GameKind.cchess;
export const group = uiCreateGroup.cnchess;

export const challenge = new Challenge({
  kind,
  placeText: '象棋闯关正在进行中！',
  play: (data) => uicenter.show('EndgameGame', UILayer.sceneTop, { data, group }),
});

export function showMap(bigPointCode: string): void {
  uicenter.show('EndgameLevel', UILayer.sceneTop, { data: { bigPointCode }, group });
}

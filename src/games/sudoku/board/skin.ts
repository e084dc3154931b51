import { CSkinMgr } from '#core/skins.ts';
import { GameKind } from '#protocol/kinds.ts';

/** A board style as the variables that the board and the panel draw with. Without a style it is the player's own. */
export function skinVariables(style?: string): Record<string, string> {
  const { frame, line, light, dark, text, mark } = CSkinMgr.getBoardStyleSkin(GameKind.sudoku, style);
  return { '--frame': frame, '--rule': line, '--plain': light, '--tinted': dark, '--given': text, '--mark': mark };
}

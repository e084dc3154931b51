import { DUser } from '#core/user.ts';
import { type DGameMove, type MoveRequest, otherColor, ServerColor } from '#protocol/game.ts';
import type { SgfProperties } from '#rules/sgf/writer.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { DGame } from '../model/game.ts';
import { CGameOnline } from '../online/controller.ts';

/** How long the player waits after the reply `MOVE_HELD`. */
export const HOLD_SECONDS = 60;

/** One room of online go or gobang. */
export abstract class StonesOnline extends CGameOnline {
  override sendMove({ cmd }: MoveRequest): boolean {
    return super.sendMove({ cmd, s: this.currentStep + 1 });
  }
}

/** The byo-yomi of a friend room, for its invitation. */
export function getSecondsDes({ tm, tms, byo }: DGame): string {
  if (!tm) return '不限时';
  return tms === 3 ? `${byo}秒 3次` : '包干';
}

/** The title, players and result, for the head of the game's record. */
export function recordHead({ gameInfo, gameKind, seats }: CGameOnline, result?: string): SgfProperties {
  const [black, white] = [ServerColor.Black, ServerColor.White].map((color) => seats.ofColor(color)?.player);
  return {
    GN: gameInfo?.tt ?? '',
    PB: black?.nn ?? 'black',
    BR: black?.getRank(gameKind) ?? '',
    PW: white?.nn ?? 'white',
    WR: white?.getRank(gameKind) ?? '',
    RU: 'Chinese',
    RE: result,
  };
}

/** Tells of another player's pass, once `line` holds it. */
export function tellOfPass({ seats, line }: CGameOnline, { cmd }: DGameMove): void {
  const mover = seats.ofColor(otherColor(line.turn))?.player;
  if (cmd.includes('pass') && mover && mover.id !== DUser.playerId) {
    uicenter.createWaitBox(`${mover.nn}此回合选择停一手`);
  }
}

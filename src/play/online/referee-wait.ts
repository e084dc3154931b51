import { GameOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { CGameOnline } from './controller.ts';

const USUAL_WAIT_MS = 300_000;

/** A call for the referee holds the clocks, and in some games the players wait behind a mask. */
export function hearRefereeCall(game: CGameOnline): void {
  game.hear(GameOp.JUDGE, (wait, message) => {
    if (message.group_id && !game.checkGame(message)) return;
    if (!game.checkCode(message)) return;
    // Where nothing masks the board, the clocks stand only for as long as the server says.
    const isMasked = game.adapter.masksRefereeWait;
    if (!isMasked && !wait?.time) return;
    const seconds = Math.round((wait?.time ?? USUAL_WAIT_MS) / 1000);
    if (game.isPlay && isMasked) uicenter.createWaitBox('申请裁判', seconds, { overCallBack: game.clocks.resume });
    game.clocks.pause(seconds, isMasked ? undefined : 0);
  });
}

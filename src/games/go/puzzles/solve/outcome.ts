/*
 * Turns the server's end-of-game message into a result as the bottom player sees it. The winner
 * comes from `rs` and the two colours, and the right answers are counted for each player from the
 * JSON text in `rp`. With a seat empty there is no outcome.
 */
import { GameResult } from '#play/model/result.ts';
import type { Seats } from '#play/online/seats.ts';
import { parseJsonObject } from '#protocol/envelope.ts';
import type { DGameEnd } from '#protocol/game.ts';
import { SolveState } from '#protocol/go-contest.ts';
import type { GoResultData } from '../../game/result.ts';

/** `rs` is the winner's colour, or the loser's before "+R". The player sits at the bottom. */
export function contestOutcome(
  { rs = '', rp }: DGameEnd,
  { top: { player: rival }, bottom: { player: me } }: Seats,
  allQestionNum: number,
): Pick<GoResultData, 'result' | 'resultPlayerInfo'> | undefined {
  if (!rival || !me) return undefined;
  const [named = '', how] = rs.split('+');
  const color = Number.parseInt(named, 10);
  // "0+R" picks the player whose colour is not 0, while "0" picks colour 0 itself. "-1" matches
  // neither player, which makes a draw.
  const winner = [rival, me].find(({ c }) => (how === 'R' ? c !== color : c === color));
  const isSelfWin = winner === me;
  const rights = (playerId: string) => {
    const states = parseJsonObject(rp)?.[playerId];
    return Array.isArray(states) ? states.filter((state) => state === SolveState.Right).length : 0;
  };
  // A draw also takes the second branch, so the names mean something only together with `result`.
  const [winName, loseName] = isSelfWin ? [me.nn, rival.nn] : [rival.nn, me.nn];
  const decided = isSelfWin ? GameResult.WIN : GameResult.LOSS;
  return {
    result: winner ? decided : GameResult.DRAW,
    resultPlayerInfo: {
      winName,
      loseName,
      isSelfWin,
      mineCorret: rights(me.id),
      otherCorret: rights(rival.id),
      allQestionNum,
    },
  };
}

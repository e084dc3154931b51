import { gameName, gameOf } from '#core/games.ts';
import type { EleBook, GameRecord, PlayerRecord } from '#protocol/game.ts';
import { GameKind, isPlayableKind } from '#protocol/kinds.ts';
import { svrToLocalOp } from '#protocol/operations.ts';

/** A game is kept as the server's record, under its short keys. */
export type DGame = GameRecord;

export const DGame = {
  getGameKindDes: (kind: GameKind): string => gameName(kind, '未知游戏类型'),
  getGameKindName: (kind: GameKind): string => gameOf(kind)?.key ?? 'unknown',
  getGameKindFromSvrOp(wire: number): GameKind {
    const { game } = svrToLocalOp(wire);
    return isPlayableKind(game) ? game : GameKind.unknown;
  },
};

export function playerIdOf({ playerId, id }: PlayerRecord): string | undefined {
  return playerId ?? id;
}

export function isPlayerIn({ pp }: DGame, playerId: string): boolean {
  return !!pp?.some((player) => playerIdOf(player) === playerId);
}

/** Whether two records are games of one pairing: the same title, players, competition and round. */
export function checkOtherGame(a: DGame | undefined, b: DGame | undefined): boolean {
  if (!a?.pp || !b?.pp) return true;
  const pairing = ({ tt, rc, as, pp }: DGame) => JSON.stringify([tt, rc, as, pp?.map(({ nn, id }) => [nn, id])]);
  return pairing(a) === pairing(b);
}

/** Later segments that add no move only repeat a position. */
export function filterChessBooks(segments: readonly EleBook[] | undefined): EleBook[] | undefined {
  return segments?.filter(({ step }, index) => index === 0 || step !== 0);
}

/** The record text to show: that of the last segment in a game from an electronic board. */
export function recordText(game: DGame): string {
  return game.chessBooks?.at(-1)?.book ?? game.b ?? '';
}

/** A time limit in words, as invitations give it. */
export function getTimeDes(seconds: number | undefined): string {
  if (!seconds) return '不限时';
  const part = (count: number, unit: string) => (count >= 1 ? `${Math.floor(count)}${unit}` : '');
  return part(seconds / 3600, '小时') + part((seconds % 3600) / 60, '分钟') + part(seconds % 60, '秒') || '0秒';
}

import type { RankingPage } from '#protocol/replies/standing.ts';

/** What the line above a ranking says of the player. */
export interface OwnPlace {
  place?: number;
  percent?: RankingPage['placePercent'];
}

/** How a ranking reads it from a page. Nothing is `held` before the first reply since the screen opened. */
export type OwnPlaceReader = (page: RankingPage, held: OwnPlace | undefined, isFirstPage: boolean) => OwnPlace;

/** Each list has a place of its own, which its later pages need not repeat. */
export const placeOfList: OwnPlaceReader = ({ place, placePercent }, held, isFirstPage) => {
  const kept = isFirstPage ? undefined : held;
  return { place: place || kept?.place, percent: placePercent || kept?.percent };
};

/** A place stays, also over a change of the list, until another comes. */
export const lastPlace: OwnPlaceReader = ({ place }, held) => ({ place: place || held?.place });

/** The same as `lastPlace` for the rankings that send the player's own row. */
export const lastOwnRow: OwnPlaceReader = ({ mrank, placePercent }, held) => {
  const place = mrank?.place ?? held?.place;
  return { place, percent: place ? placePercent || held?.percent : undefined };
};

/** Only the first reply's own row counts, also for the other lists. */
export const firstOwnRow: OwnPlaceReader = (page, held) =>
  lastOwnRow(held ? { ...page, mrank: undefined } : page, held, false);

export function ownPlaceText({ place, percent }: OwnPlace = {}): string {
  return `我的排名: ${place || '无'}${percent ? `  超越了: ${percent}的用户` : ''}`;
}

import type { DNewYearRankItem } from '#protocol/replies/new-year.ts';

/** Places shift between two pages, so rows come twice. The player stands twice: at the head, and at his place. */
export function listedRows<Row extends Pick<DNewYearRankItem, 'playerId' | 'rank'>>(
  rows: readonly Row[],
  ownId: string,
): Row[] {
  const listed: Row[] = [];
  for (const row of rows) {
    const times = listed.filter(({ playerId }) => playerId === row.playerId).length;
    const isRanked = row.rank !== undefined && row.rank !== null;
    if (isRanked && times < (row.playerId === ownId ? 2 : 1)) listed.push(row);
  }
  return listed;
}

export function winRateText(rate: number): string {
  return `${Number((100 * rate).toFixed(2))}%`;
}

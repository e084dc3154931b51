import type { DNewYearRankItem } from '#protocol/replies/new-year.ts';

/** The rows of a page that are still to be listed. The player stands twice: at the head, and at his place. */
export function freshRows<Row extends Pick<DNewYearRankItem, 'playerId' | 'rank'>>(
  listed: readonly Row[],
  page: readonly Row[],
  ownId: string,
): Row[] {
  const rows = [...listed];
  for (const row of page) {
    const times = rows.filter(({ playerId }) => playerId === row.playerId).length;
    const isRanked = row.rank !== undefined && row.rank !== null;
    if (isRanked && times < (row.playerId === ownId ? 2 : 1)) rows.push(row);
  }
  return rows.slice(listed.length);
}

export function winRateText(rate: number): string {
  return `${Number((100 * rate).toFixed(2))}%`;
}

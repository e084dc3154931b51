import type { CGameOnline } from '../online/controller.ts';
import type { Segments } from './review.ts';

/** What there is to review of an online game: an electronic board's earlier segments, then the line. */
export function segmentsOf({ gameInfo: record = {}, adapter, line }: CGameOnline): Segments {
  const [first, ...between] =
    record.chessBooks?.slice(0, -1).map(({ book }) => adapter.notation.read(book, record)) ?? [];
  return first ? [first, ...between, line] : [line];
}

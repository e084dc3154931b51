import type { ListSource } from '#ui/widgets/adaption-list.ts';

/** A list that ends with an empty page after some rows. While it has none, a pull asks for the next page. */
export function untilEmptyPage<Row, Data>(source: Pick<ListSource<Row, Data>, 'load' | 'rows'>): ListSource<Row, Data> {
  return {
    ...source,
    pageSize: 0,
    isEnd: (data, rowCount) => rowCount > 0 && !source.rows(data)?.length,
    rests: (page) => page.length === 0,
  };
}

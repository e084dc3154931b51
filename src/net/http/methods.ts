import type { Endpoint } from '#protocol/endpoints/endpoint.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { type HttpResult, L_HttpAPI } from './client.ts';

export const client = new L_HttpAPI();

type Table = Readonly<Record<string, Endpoint>>;

/** What the method of that name resolves to. */
export type ResultOf<Method> = HttpResult<ReplyOf<Method>>;

export type Methods<Rows extends Table> = {
  readonly [Name in keyof Rows]: (...args: Parameters<Rows[Name]['params']>) => Promise<ResultOf<Name>>;
};

export function textOf<Args extends unknown[]>(row: Endpoint<Args>, args: Args): string | undefined {
  const params = row.params(...args);
  return typeof params === 'string' ? params || undefined : client.prodeceParam(params);
}

export function send<Reply, Args extends unknown[]>(
  row: Endpoint<Args>,
  args: Args,
  teach = false,
): Promise<HttpResult<Reply>> {
  return client.httpReq<Reply>(row.path, textOf(row, args), row.verb, { contentType: row.contentType, teach });
}

/** One method for each row of an endpoint table, under the row's name. */
export function methodsOf<Rows extends Table>(rows: Rows, options?: { teach: boolean }): Methods<Rows>;
export function methodsOf(rows: Table, { teach } = { teach: false }): object {
  return Object.fromEntries(
    Object.entries(rows).map(([name, row]) => [name, (...args: never) => send(row, args, teach)]),
  );
}

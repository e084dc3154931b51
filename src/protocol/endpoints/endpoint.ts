/** The vocabulary of the endpoint tables. A row turns a method's arguments into its request, keys in wire order. */

/** Servers write identifiers and paging keys as numbers in some replies and as texts in others. */
export type Id = number | string;

/** A key whose value is undefined is not sent. */
export type Fields = Readonly<Record<string, string | number | boolean | undefined>>;

export const FORM_TYPE = 'application/x-www-form-urlencoded';
export const JSON_TYPE = 'application/json';

export interface Endpoint<Args extends unknown[] = never, Path extends string = string> {
  readonly verb: 'get' | 'post';
  readonly path: Path;
  readonly contentType: string;
  /** The query of a GET or the body of a POST: fields still to be form-encoded, or finished text. */
  readonly params: (...args: Args) => Fields | string;
}

function row(verb: Endpoint['verb'], contentType: string) {
  return <Path extends string, Args extends unknown[] = []>(
    path: Path,
    params: (...args: Args) => Fields | string = () => ({}),
  ): Endpoint<Args, Path> => ({ verb, path, contentType, params });
}

export const get = row('get', FORM_TYPE);
export const post = row('post', FORM_TYPE);
/** Declares the JSON content type, though its parameters travel in the address like those of any GET. */
export const getJson = row('get', JSON_TYPE);
/** Declares the JSON content type, though its body is a form. */
export const postFormAsJson = row('post', JSON_TYPE);

export function postJson<Path extends string, Args extends unknown[]>(path: Path, body: (...args: Args) => object) {
  return postFormAsJson(path, (...args: Args) => JSON.stringify(body(...args)));
}

/** Leaves a key out when its value is absent, 0, false or empty. */
export function ifSet<Value>(value: Value | null | undefined): Value | undefined {
  return value || undefined;
}

// The argument lists that many rows share.
export const paged = (page: number, size: number) => ({ page, size });
export const byId = (id: Id) => ({ id });
export const byType = (type: number) => ({ type });
export const byRank = (rank: number) => ({ rank });
export const byOrder = (orderNo: string) => ({ orderNo });
export const byRoom = (roomId: Id) => ({ roomId });
/** For a JSON body that the caller fills. */
export const asGiven = (body: object) => body;

import protobuf from 'protobufjs/minimal.js';
import { normalized } from './normalized.ts';

/** What the client sends: one binary frame of Protocol Buffers. Empty fields do not travel. */
export interface GameRequest {
  op: number;
  requestId: string;
  fromId: string;
  toId: readonly string[];
  /** Seconds. */
  timestamp: number;
  body: string;
  groupId: string;
  roomId: string;
  classId: readonly string[];
}

/** One frame of a stored game record. Live messages never use it. */
export interface GameResponse {
  op: number;
  code: number;
  msg: string;
  requestId: string;
  fromId: string;
  toId: readonly string[];
  groupId: string;
  body: string;
  /** Milliseconds. */
  timestamp: number;
}

/** A reply or push, as listeners get it. On the wire it is JSON text with the body sealed. */
export interface DGameResp {
  /** The wire number, game kind included. */
  op: number;
  code: number;
  msg?: string;
  /** JSON text. */
  body?: string;
  request_id?: string;
  from_id?: string;
  to_id?: readonly string[];
  group_id?: string;
  room_id?: string;
  /** Milliseconds. */
  timestamp?: number;
}

type Value = number | string | readonly string[];

const VARINT = 0;
const LENGTH_DELIMITED = 2;

/**
 * A codec for a message of int64, string and repeated string fields. `blank` is the schema: its fields are numbered
 * from 1 in the order they stand, so new ones go last.
 */
function messageCodec<Message extends Record<keyof Message, Value>>(blank: Message) {
  const fields: [string, Value][] = Object.entries(blank);

  function create(values: Partial<Message>): Message {
    return { ...blank, ...values };
  }

  function encode(message: Partial<Message>): Uint8Array<ArrayBuffer> {
    const values = new Map<string, Value | undefined>(Object.entries(message));
    const writer = protobuf.Writer.create();
    fields.forEach(([name], index) => {
      const tag = (index + 1) << 3;
      for (const value of [values.get(name)].flat()) {
        if (!value) continue;
        if (typeof value === 'number') writer.uint32(tag | VARINT).int64(value);
        else writer.uint32(tag | LENGTH_DELIMITED).string(value);
      }
    });
    return new Uint8Array(writer.finish());
  }

  /** Throws on bytes that are not such a message. */
  function decode(bytes: Uint8Array): Message {
    const reader = protobuf.Reader.create(bytes);
    const values: Record<string, Value> = {};
    const lists: Record<string, string[]> = {};
    while (reader.pos < reader.len) {
      const tag = reader.uint32();
      const field = fields[(tag >>> 3) - 1];
      if (!field) {
        reader.skipType(tag & 7);
        continue;
      }
      const [name, empty] = field;
      if ((tag & 7) !== (typeof empty === 'number' ? VARINT : LENGTH_DELIMITED)) {
        throw new Error(`Field ${name} has the wrong wire type`);
      }
      if (typeof empty === 'number') values[name] = protobuf.util.LongBits.from(reader.int64()).toNumber();
      else if (typeof empty === 'string') values[name] = reader.string();
      else {
        lists[name] ??= [];
        lists[name].push(reader.string());
      }
    }
    return { ...blank, ...values, ...lists };
  }

  return { create, encode, decode };
}

export const GameRequest = messageCodec<GameRequest>({
  op: 0,
  requestId: '',
  fromId: '',
  toId: [],
  timestamp: 0,
  body: '',
  groupId: '',
  roomId: '',
  classId: [],
});

export const GameResponse = messageCodec<GameResponse>({
  op: 0,
  code: 0,
  msg: '',
  requestId: '',
  fromId: '',
  toId: [],
  groupId: '',
  body: '',
  timestamp: 0,
});

export type JsonObject = Record<string, unknown>;

/** The object that a JSON text holds, without its null fields; nothing for any other text. */
export function parseJsonObject(text: string | undefined): JsonObject | undefined {
  try {
    const value = normalized(JSON.parse(text ?? ''));
    return typeof value === 'object' && value !== null && !Array.isArray(value) ? { ...value } : undefined;
  } catch {
    return undefined;
  }
}

/** A lower time is in seconds: in milliseconds it would lie before 1974. */
const LEAST_MILLIS = 1e11;

/**
 * Reads a frame from the server, its body still sealed. A field of the wrong type counts as absent, and the time may come
 * in seconds.
 */
export function parseFrame(frame: string): DGameResp | undefined {
  const json = parseJsonObject(frame);
  if (typeof json?.op !== 'number') return undefined;
  const text = (value: unknown) => (typeof value === 'string' ? value : undefined);
  const id = (value: unknown) => text(typeof value === 'number' ? String(value) : value);
  const millis = (time: number) => (time < LEAST_MILLIS ? time * 1000 : time);
  return {
    op: json.op,
    code: typeof json.code === 'number' ? json.code : 0,
    msg: text(json.msg),
    body: text(json.body),
    request_id: id(json.request_id),
    from_id: id(json.from_id),
    to_id: Array.isArray(json.to_id) ? json.to_id.flatMap((each) => id(each) ?? []) : undefined,
    group_id: id(json.group_id),
    room_id: id(json.room_id),
    timestamp: typeof json.timestamp === 'number' ? millis(json.timestamp) : undefined,
  };
}

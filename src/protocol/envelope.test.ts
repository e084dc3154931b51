/*
 * Pins down the wire format of the binary codec and the lenient reading of JSON frames. Fixed
 * bytes, a round trip and random input cover the codec; the rest feeds JSON texts to the parsers.
 */
import fc from 'fast-check';
import { describe, expect, it } from 'vitest';
import { GameRequest, GameResponse, parseFrame, parseJsonObject } from './envelope.ts';

describe('the binary envelopes', () => {
  it('keeps its field numbers and leaves empty fields out', () => {
    const request = GameRequest.create({ op: 3, requestId: 'a', toId: [''], groupId: 'g' });
    // 0x08 is field 1 as a number, 0x12 field 2 as text and 0x3a field 7 as text, each text
    // preceded by its length. `toId` leaves no bytes, since empty list entries are skipped too.
    expect([...GameRequest.encode(request)]).toEqual([0x08, 3, 0x12, 1, 97, 0x3a, 1, 103]);
  });

  it('reads back what it wrote, millisecond times and Chinese included', () => {
    // The time does not fit in 32 bits, and the Chinese character takes several bytes.
    const frame = GameResponse.create({ op: 6014004, toId: ['a', 'b'], body: '{"n":"枰"}', timestamp: 1798280000123 });
    expect(GameResponse.decode(GameResponse.encode(frame))).toEqual(frame);
  });

  it('either refuses garbage or gives fields of the right types', () => {
    fc.assert(
      fc.property(fc.uint8Array(), (bytes) => {
        let request: GameRequest;
        try {
          request = GameRequest.decode(bytes);
        } catch {
          // Throwing counts as a pass; only a wrongly typed result fails.
          return true;
        }
        return typeof request.op === 'number' && typeof request.body === 'string' && Array.isArray(request.toId);
      }),
    );
  });
});

it.each(['', 'oops', 'null', '[]', '{"op":"1"}'])('does not take %j for a message', (frame) => {
  expect(parseFrame(frame)).toBeUndefined();
});

it('takes a null field of a JSON text for an absent one, but not an entry of a list, and a numeric id of a player or a game for a text', () => {
  const text =
    '{"a":null,"b":{"c":null},"d":[null,0],"players":[{"playerId":7,"id":1}],"game":{"id":2,"pp":[{"id":3}]}}';
  const game = { id: '2', pp: [{ id: '3' }] };
  // The strict comparison also fails on a key left behind as undefined. The `id` inside `players`
  // stays a number.
  expect(parseJsonObject(text)).toStrictEqual({ b: {}, d: [null, 0], players: [{ playerId: '7', id: 1 }], game });
});

// 1798280000 lies below the limit of 1e11 and is multiplied by 1000; the second value is kept.
it.each([1798280000, 1798280000000])('reads the time %i of a frame in milliseconds', (timestamp) => {
  expect(parseFrame(JSON.stringify({ op: 3, timestamp }))?.timestamp).toBe(1798280000000);
});

it('takes the ids of a frame for texts, and leaves out what is none', () => {
  const ids = { request_id: 1, from_id: 2, group_id: 3, room_id: '4', to_id: [5, '6', null] };
  const texts = { request_id: '1', from_id: '2', group_id: '3', room_id: '4', to_id: ['5', '6'] };
  expect(parseFrame(JSON.stringify({ op: 3, ...ids }))).toMatchObject(texts);
  // A lone number is not turned into a list of one.
  expect(parseFrame('{"op":3,"group_id":{},"to_id":7}')).toMatchObject({ group_id: undefined, to_id: undefined });
});

/*
 * Round-trips two messages through the encoder and decoder, then feeds the decoder handmade bytes
 * to pin down the header and the refusals.
 */
import { expect, it } from 'vitest';
import { decodeRecording, encodeRecording } from './recording.ts';

const MESSAGES = [
  { op: 81007, code: 1, body: '{"tt":"数独"}', group_id: 'g1', to_id: ['a', 'b'], timestamp: 1_798_000_000_123 },
  { op: 81006, code: 2, msg: '填错了', from_id: 'a', request_id: 'r1', timestamp: 1_798_000_001_000 },
];
const bytes = atob(encodeRecording(MESSAGES));

it('reads back what it wrote, and ignores padding after the last frame', () => {
  expect(decodeRecording(btoa(bytes))).toEqual(MESSAGES);
  // Seven bytes are too few for a 12-byte header; twelve zeros would pass for one of length 0.
  expect(decodeRecording(btoa(`${bytes}\0\0\0\0\0\0\0`))).toEqual(MESSAGES);
});

it('takes the length from the third little-endian integer of the header', () => {
  expect(decodeRecording(btoa('aaaabbbb\x02\0\0\0\x08\x07'))).toMatchObject([{ op: 7 }]);
});

// The negative length is -12, which leads from offset 12 back to 0: unrefused, the same header
// would be read again and again.
it.each([
  ['no Base64', '%%%'],
  ['a frame cut short', btoa(bytes.slice(0, -1))],
  ['a negative length', btoa('aaaabbbb\xf4\xff\xff\xff')],
  ['a frame that is no message', btoa('aaaabbbb\x02\0\0\0\x0a\x7f')],
])('refuses %s', (_, text) => {
  expect(decodeRecording(text)).toBeUndefined();
});

// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { ESystemMessage } from '#protocol/message-kinds.ts';
import { readMessage } from './messages.tsx';

/**
 * Both dates are built from local parts with months counted from 0, so 5 is June. They differ so
 * that a kind reading the wrong field shows up.
 */
const data = JSON.stringify({
  title: '<b>标题</b>',
  content: '<p>已&nbsp;处理</p>',
  createAt: new Date(2026, 0, 2, 3, 4, 5).getTime(),
  judgeTime: new Date(2026, 5, 6, 7, 8, 9).getTime(),
});

// The last two rows cover a kind without keys and data that is not JSON; both give empty strings
// instead of an error.
test.each([
  [ESystemMessage.SYSTEM, data, '标题', '2026-01-02 03:04:05'],
  [ESystemMessage.FEEDBACK, data, '已处理', '2026-01-02 03:04:05'],
  [ESystemMessage.STATE, data, '已处理', '2026-06-06 07:08:09'],
  [ESystemMessage.UNKNOW, data, '', ''],
  [ESystemMessage.MSG, '{broken', '', ''],
])('message %# shows the text and time of its kind', (type, data, text, time) => {
  expect(readMessage({ type, data })).toEqual({ text, time, isNotice: false });
});

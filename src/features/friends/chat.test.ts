// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DCache } from '#core/storage/cache.ts';
import { DUser } from '#core/user.ts';
import { open } from '#halls/testing/screen.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { failure, type HttpResult, resultOf } from '#net/http/result.ts';
import { ME, TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { UIChatMessage } from './chat.tsx';
import { historyWith } from './history.ts';
import './setup.ts';

const FRIEND = 'friend';
let table: TestTable;
/**
 * Answers the request for unread messages. A test replaces it before opening the chat, or later to
 * change what the next fetch finds.
 */
let findNews: () => HttpResult | Promise<HttpResult>;
/**
 * Counts the requests that mark the conversation read.
 */
let markedRead: number;

/**
 * Builds messages from the friend to the player. The content is the id as text, so the expected
 * lists below read as ids; with no arguments the result is an empty list.
 */
const unread = (...ids: number[]) =>
  resultOf({
    code: 1,
    result: ids.map((id) => ({ id, content: `${id}`, sendPlayerid: FRIEND, receiveFriendsid: ME })),
  });
const push = (id: number, from_id: string, to: string) =>
  table.push(GameOp.PRIVATE_MSG, { id, content: `${id}` }, { from_id, to_id: [to] });
const stored = (friendId = FRIEND) => historyWith(friendId).map(({ content }) => content);

async function openChat() {
  // shown() looks the lines up afresh on each call, so it gives what is on the page at that
  // moment, in page order.
  const chat = new UIChatMessage();
  const { control, tap } = await open(chat, { playerId: FRIEND });
  const shown = () =>
    [...(control('list_chat')?.querySelectorAll('[data-name=label_content]') ?? [])].map((line) => line.textContent);
  return { chat, control, tap, shown };
}

beforeEach(() => {
  table = new TestTable(GameKind.unknown);
  findNews = unread;
  markedRead = 0;
  vi.spyOn(LHttpAPI, 'httpReq').mockImplementation(async (path) => {
    if (path === 'api/friends/find') markedRead++;
    // Paths other than find_news succeed without a result, so the list of reported messages counts
    // as empty.
    return path === 'api/friends/find_news' ? findNews() : resultOf({ code: 1 });
  });
});

afterEach(() => {
  vi.restoreAllMocks();
  DCache.clear();
  DUser.reset();
});

// Message 2 comes both from the fetch and as a push but shows once. Message 4, the player's own
// line to someone else, is stored under that person, while 5, from a person whose chat is not
// open, is not stored.
it('shows each message of this conversation once, and none of another', async () => {
  findNews = () => unread(1, 2);
  const { shown } = await openChat();
  push(2, FRIEND, ME);
  push(3, ME, FRIEND);
  push(4, ME, 'other');
  push(5, 'other', ME);
  expect(shown()).toEqual(['1', '2', '3']);
  expect(stored('other')).toEqual(['4']);
  // Once for those that were handed out, and once for the friend's: with the own one, an answer under way would count as read.
  expect(markedRead).toBe(2);
});

it('after closing, keeps a late reply and the own echo, and leaves the friend’s new message unread', async () => {
  let answer = (_reply: HttpResult) => {};
  // Holds the fetch open: the promise's resolver lands in answer, so the test decides that the
  // reply comes after the chat has ended.
  findNews = () => new Promise((resolve) => (answer = resolve));
  const { chat } = await openChat();
  chat.end();
  answer(unread(1));
  // Advancing by 0 ms moves no clock but lets the waiting promise callbacks run.
  await vi.advanceTimersByTimeAsync(0);
  push(2, ME, FRIEND);
  push(3, FRIEND, ME);
  expect(stored()).toEqual(['1', '2']);
  expect(markedRead).toBe(0);
});

// A push while the fetch has failed makes the chat fetch again before it marks anything. The first
// push fails again, so the count stays 0. The second brings 1 and 2: message 2 is already stored
// and keeps its place, 1 goes behind it, which gives 2, 1 and a single mark.
it('does not mark older messages read while they could not be fetched', async () => {
  findNews = failure;
  const { shown } = await openChat();
  expect(table.toasts).toEqual([failure().msg]);
  push(2, FRIEND, ME);
  await vi.advanceTimersByTimeAsync(0);
  expect(markedRead).toBe(0);
  findNews = () => unread(1, 2);
  push(2, FRIEND, ME);
  await vi.advanceTimersByTimeAsync(0);
  expect(shown()).toEqual(['2', '1']);
  expect(markedRead).toBe(1);
});

// The offer is tied to the message's place, here 0. The new message goes to the end as place 1, so
// the offer stays where it was until it is tapped.
it('keeps the offer to report a message when another one arrives', async () => {
  findNews = () => unread(1);
  const { control, tap } = await openChat();
  await tap('btn_bubble');
  push(2, FRIEND, ME);
  await vi.advanceTimersByTimeAsync(0);
  await tap('btn_report');
  expect(table.screens.get('UISystemMessage')?.data).toMatchObject({ tip: '是否举报该聊天内容？' });
  expect(control('btn_report')).toBeNull();
});

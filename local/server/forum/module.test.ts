/*
 * Drives the forum through its HTTP routes on a test server and checks ordering, likes, refusals
 * and the clearing of ended accounts. Each test but the first starts from `thread`, which sets up
 * one post by an author and one reply by a reader on top of the seeded threads. Seeded posts are
 * addressed by small fixed ids, so the tests depend on the order in which they are seeded.
 */
import { expect, test } from 'vitest';
import { legacyEscape } from '#protocol/legacy-escape.ts';
import { EBBSMyself } from '#protocol/replies/forum.ts';
import { search } from '#rules/sudoku/solver.ts';
import { Pictures } from '../pictures/pictures.ts';
import { Players } from '../players/players.ts';
import { testServer } from '../testing/server.ts';
import { makeFigure } from './figures.ts';
import { Forum } from './forum.ts';
import { THREADS } from './threads.ts';

const PUBLISH = 'api/forum/player/publish';
const DRAFT = { title: '求助', content: '卡住了', url: '' };

async function thread() {
  const server = await testServer();
  const [author, reader] = [server.login(), server.login()];
  await author.post(PUBLISH, DRAFT);
  const forum = server.service(Forum);
  // Ids count up from 1 and no row has been removed yet, so the number of rows is also the id of
  // the newest one.
  const forumId = forum.posts.all().length;
  await reader.post('api/forum/player/reply', { forumId, content: '看第三宫' });
  return { server, forum, author, reader, forumId, replyId: forum.replies.all().length };
}

test('every drawn grid has one solution, and a lesson has its cell', () => {
  for (const kind of THREADS.flatMap(({ figures = [] }) => figures)) {
    const { grid, digits, target } = makeFigure(kind);
    // The search may go on to a second solution, so a length of 1 proves that the first is unique.
    // The kind is passed along to name the failing figure.
    expect(search(grid, digits, { solutions: 2, guesses: 10_000 }).solutions, kind).toHaveLength(1);
    // Ties the names to the recipes: a kind ending in Single must have a target, and the others
    // must have none.
    expect(target !== undefined, kind).toBe(kind.endsWith('Single'));
  }
});

test('pinned posts lead both orders, and a reply lifts a post in one of them', async () => {
  const { server, author, forumId } = await thread();
  // Moves the clock on, so that the reply to post 5 is later than everything in the new thread.
  await server.advance(1000);
  await author.post('api/forum/player/reply', { forumId: 5, content: '顶' });
  // Three rows are just enough to show the two pinned posts and the first of the rest. Order 0
  // goes by the post's own time and 1 by its last reply.
  const first = (orderType: number) => author.get('api/forum/pageList', { orderType, page: 1, size: 3 });
  expect(await first(0)).toMatchObject({ list: [{ top: 1 }, { top: 1 }, { id: forumId, replyNum: 1 }] });
  expect(await first(1)).toMatchObject({ list: [{ top: 1 }, { top: 1 }, { id: 5 }] });
});

test('a like counts once, for the real author, and lifts the reply among the popular', async () => {
  const { author, reader, forumId, replyId } = await thread();
  await author.post('api/forum/player/reply', { forumId, content: '谢谢' });
  const like = (type: number) =>
    author.post('api/forum/like', { forumReplyId: replyId, likedPlayerId: author.playerId, type });
  const likesOf = (likedPlayerId: string) => author.get('api/forum/like_stats', { likedPlayerId });
  const replies = (orderType: number) => author.get('api/forum/reply_pageList', { forumId, orderType });
  // The awaits inside the array run one after the other, so the second like really follows the
  // first.
  expect([await like(1), await like(1)]).toEqual([1, 1]);
  expect([await likesOf(reader.playerId), await likesOf(author.playerId)]).toEqual([1, 0]);
  expect(await replies(0)).toMatchObject({ list: [{ liked: 0 }, { id: replyId }] });
  expect(await replies(1)).toMatchObject({ list: [{ id: replyId, liked: 1, fabulous: 1 }, {}] });
  expect([await like(2), await like(2)]).toEqual([0, 0]);
});

test('a bad draft, a withdrawn permission and a muted player are refused', async () => {
  const { server, author, reader, forumId } = await thread();
  // The trailing comma makes each repeat one entry of the list, so five repeats give five pictures
  // where four are allowed.
  const photo = `${legacyEscape(server.service(Pictures).drawn('<svg/>'))},`;
  for (const [change, msg] of [
    [{ title: '' }, '标题不能为空'],
    [{ content: ' \n' }, '内容不能为空'],
    [{ title: '长'.repeat(37) }, '标题不能超过36个字'],
    [{ content: '长'.repeat(301) }, '内容不能超过300个字'],
    [{ url: 'https%3A//example.com/a.png,' }, '图片不存在，请重新上传'],
    [{ url: photo.repeat(5) }, '最多上传4张图片'],
  ] as const)
    expect(await author.send('POST', PUBLISH, { ...DRAFT, ...change })).toMatchObject({ msg });

  // The author loses the posting permission and the reader is muted. Both look alike when posting,
  // and only the replies at the end tell the two bars apart.
  await server.control('forum/permission', { playerId: author.playerId, allowed: false });
  await server.control('ban', { playerId: reader.playerId, ban: 'noComment', until: server.ctx.clock.now() + 1000 });
  for (const player of [author, reader]) {
    expect(await player.get('api/forum/player/posting_permis')).toBe(0);
    expect(await player.send('POST', PUBLISH, DRAFT)).toMatchObject({ msg: '您暂时没有发帖权限' });
  }
  const reply = { forumId, content: '好' };
  expect(await author.send('POST', 'api/forum/player/reply', reply)).toMatchObject({ code: 1 });
  expect(await reader.send('POST', 'api/forum/player/reply', reply)).toMatchObject({ msg: '您已被禁言' });
});

test("an ended account's words and likes go, and its replier's list says so", async () => {
  const { server, forum, author, reader, forumId, replyId } = await thread();
  // Gives the author a reply and a like outside his own post, so that the check covers all three
  // kinds of trace.
  await author.post('api/forum/player/reply', { forumId: 1, content: '卡住了' });
  await author.post('api/forum/like', { forumReplyId: replyId, type: 1 });
  server.service(Players).deleted.fire(author.playerId);
  const stored = JSON.stringify([forum.posts.all(), forum.replies.all()]);
  // The quotes around the two texts make them match a whole stored value, not the same words
  // inside a longer seeded text.
  for (const trace of [author.playerId, '"卡住了"', '"求助"']) expect(stored).not.toContain(trace);
  expect(await reader.get('api/forum/player/reply_list', { type: EBBSMyself.POST })).toMatchObject({
    list: [{ forumState: -1, fabulous: 0 }],
  });
  expect(await reader.send('GET', 'api/forum/detail', { id: forumId })).toMatchObject({ msg: '原贴已删除' });
});

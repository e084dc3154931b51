import { Forum } from '#server/forum/forum.ts';
import { Reports } from '#server/players/reports.ts';
import { expect, type Player, test } from '../fixtures.ts';
import { formOf } from '../support/forms.ts';
import { expectToast, tapIn } from '../support/steps.ts';
import { enterSudokuHall } from '../support/sudoku.ts';

const TITLE = '这一步该怎么推？';
const SECOND_PICTURE =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

async function enterForum(player: Player) {
  await enterSudokuHall(player);
  await player.tap('btn_forum');
  await expect(player.control('BBSTopItem')).toHaveCount(2);
}

test('a post with photos is answered, liked, reported and deleted', async ({ newPlayer, server, shot }) => {
  test.slow();
  const [author, reader] = await Promise.all([newPlayer(), newPlayer()]);
  await server.control('forum/permission', { playerId: reader.playerId, allowed: false });

  await enterForum(author);
  await shot('hall', author);
  await author.tap('btn_post_message');
  const editor = formOf(author, 'BBSSend');
  await editor.tap('btn_send');
  await expect(author.text('标题不能为空')).toBeVisible();
  await author.tap('btn_agree');
  await editor.fill({ input_title: TITLE, input_text: '<b>卡在第五宫</b>' });
  await editor.tap('btn_emoji');
  await editor.tap('emoji_8');
  await editor.addPhoto(0);
  await editor.addPhoto(1, SECOND_PICTURE);
  await shot('editor', author);
  await editor.tapFor('btn_send', '发布成功');

  await enterForum(reader);
  await expect(reader.control('btn_post_message')).toHaveCount(0);
  await reader.control('BBSItem').filter({ hasText: TITLE }).click();
  const post = reader.control('box_post_text');
  await expect(post).toContainText('<b>卡在第五宫</b>');
  await expect(post.getByLabel('思考')).toBeVisible();
  await expect(post.getByTestId('box_photos').locator('img')).toHaveCount(2);
  await expect(reader.control('label_default')).toBeVisible();
  await reader.tap('box_bottom_post');
  const answer = formOf(reader, 'BBSPostReply');
  await answer.fill({ input_text: '先看数字7' });
  await reader.page.keyboard.press('Escape');
  await expect(reader.text('离开后将不保存已输入的内容')).toBeVisible();
  await shot('leave', reader);
  await reader.tap('btn_refuse');
  await answer.tapFor('btn_send', '回复成功');
  await expect(reader.control('PostItem')).toContainText('先看数字7');

  await reader.page.keyboard.press('Escape');
  await reader.control('BBSTopItem').filter({ hasText: '新手入门' }).click();
  await expect(reader.control('PostItem')).toHaveCount(10);
  await shot('lesson', reader);
  await reader.control('panel_scroll').evaluate((panel) => panel.scrollTo(0, panel.scrollHeight));
  await expect(reader.control('PostItem')).toHaveCount(13);
  await reader.control('box_reply').nth(8).click();
  await shot('replies', reader);
  await tapIn(reader, 'BBSPost', 'btn_back');

  await author.tap('btn_user');
  await expect(author.control('BBSMyselfSendItem')).toContainText('1回帖');
  await author.page.getByRole('tab', { name: '回复我的' }).click();
  await expect(author.control('BBSMyselfMsgItem')).toContainText('回复了你:先看数字7');
  await shot('messages', author);
  await author.tap('BBSMyselfMsgItem');
  await author.tap('btn_good');
  await expect(author.control('btn_good')).toHaveText('1');
  await author.tap('box_reply');
  await author.tap('box_report');
  await tapIn(author, 'UISystemMessage', 'btn_ok');
  await expect(author.text('举报已受理')).toBeVisible();
  expect(server.service(Reports).against(reader.playerId)).toMatchObject([{ type: 3, content: '先看数字7' }]);
  await tapIn(author, 'UISystemMessage', 'btn_ok');
  await tapIn(author, 'BBSPost', 'btn_back');
  await expect(author.control('BBSMyselfSendItem')).toBeVisible();

  const [published] = server.service(Forum).posts.where('title', TITLE);
  await server.control('forum/delete', { id: published?.id });
  await reader.tap('btn_user');
  await expect(reader.screen('BBSMyself').getByRole('tab')).toHaveCount(2);
  await expect(reader.control('label_good_num')).toHaveText('1');
  await expect(reader.control('BBSMyselfPostItem')).toContainText('1赞');
  await reader.tap('BBSMyselfPostItem');
  await expectToast(reader, '原贴已删除');
  await shot('own-replies', reader);
  await tapIn(reader, 'BBSMyself', 'btn_back');
  await expect(reader.control('BBSItem').first()).not.toContainText(TITLE);
});

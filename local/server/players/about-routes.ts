/*
 * Answers one request with the `ABOUT` entries and, after them, the account deletion agreement,
 * whose lines are joined by line breaks into a single text.
 */
import type { Routes } from '../router.ts';
import { ABOUT } from './replies.ts';

const DELETION_AGREEMENT = {
  title: '账号注销协议',
  content: [
    '申请注销前，请仔细阅读以下内容：',
    '一、注销立即生效且不可撤销，您将无法再登录此账号。',
    '二、账号内的金币、元宝、钻石、道具与棋力等级将全部作废，不予退还。',
    '三、昵称、生日、地区与实名信息将被清除；与其他棋友的对局记录会保留，但不再与您关联。',
    '四、绑定的手机号与第三方账号将被释放，再次登录会得到一个全新的账号。',
    '五、请先结束进行中的对局与赛事，并处理完尚未完成的订单。',
    '如有疑问，请先通过“设置 - 客服帮助”联系我们。',
  ].join('\n'),
};

export function aboutRoutes(routes: Routes): void {
  routes.get('api/player/about/us', () => [...ABOUT, DELETION_AGREEMENT]);
}

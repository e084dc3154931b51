/*
 * Words the player's bills for the history. A currency bill is put together from game, scene and
 * product, and a part that is missing drops out as an empty string. A prop bill takes its lead
 * from a table by state and adds product and quantity. An unlisted type reads 其它, whereas an
 * unlisted prop state gives empty texts.
 */
import { gameName } from '#core/games.ts';
import type { CurrencyBill, PropBill } from '#protocol/replies/bills.ts';
import { PropBillState, DMallSignScene as Scene, DMallSignType as Type } from '#protocol/spending.ts';

/**
 * A full `Record`, so a scene added to the enum does not compile until it has words here.
 */
const SCENES: Record<Scene, string> = {
  [Scene.SOLVE]: '死活题挑战',
  [Scene.COIN]: '金币场',
  [Scene.FRIEND_NEW_PLAYER]: '好友场新手场',
  [Scene.FRIEND_PRIMARY]: '好友场初级场',
  [Scene.FRIEND_INTERMEDIATE]: '好友场中级场',
  [Scene.FRIEND_SENIOR]: '好友场高级场',
  [Scene.BUY_VIDEO]: '教学购买视频',
  [Scene.WATCH_GAME]: '观战',
  [Scene.NOT_COMPETITION_GAME]: '对局',
  [Scene.COMPETITION_GAME]: '赛事对局',
  [Scene.PASS_POINT]: '闯关',
  [Scene.FIVE_QUESTION]: '每日五题',
  [Scene.REPLAY]: '死活题挑战复盘',
  [Scene.SITUATION]: '形势判断',
};

/**
 * Builds the phrases for all types on each call and then picks one by type. Each phrase must
 * therefore cope with a bill that lacks the fields it uses.
 */
export function billText(bill: Pick<CurrencyBill, 'type' | 'scene' | 'chessType' | 'productName' | 'count'>): string {
  // Zero, null or no number means that the bill belongs to no game. A positive number without a
  // known name still reads 未知游戏类型.
  const game = bill.chessType && bill.chessType > 0 ? gameName(bill.chessType, '未知游戏类型') : '';
  // Compared with undefined instead of tested for truth, because scene 0 is a real one, 死活题挑战. A
  // null passes the comparison, finds nothing in the table and ends as an empty string.
  const scene = (bill.scene !== undefined && SCENES[bill.scene]) || '';
  const product = bill.productName ?? '';
  const bought = `购买${product}`;
  // Game 1, scene 1 and a count of -5 give 围棋金币场消耗. Zero counts as won.
  const wonOrLost = `${game}${scene}${bill.count < 0 ? '消耗' : '获得'}`;
  const texts: Partial<Record<Type, string>> = {
    [Type.SEND]: '系统发放',
    [Type.SIGN_IN]: '签到获得',
    [Type.COIN_BUY]: bought,
    [Type.INGOTS_BUY]: bought,
    [Type.DIAMOND_BUY]: bought,
    [Type.PROPS_BUY]: scene ? `${game}${scene}${bought}` : bought,
    [Type.TABLE_FEE]: `${game}${scene}门票消耗`,
    [Type.REWARD]: `${game}闯关奖励`,
    [Type.GAME_COIN]: wonOrLost,
    [Type.ROOM_COIN]: wonOrLost,
    [Type.SUDOKU_DAILY_QUESTION]: game,
    [Type.ID_AUTH_AWARD]: '实名认证获得',
    [Type.MARKET_PRODUCT_BUY]: `集市商品购买${product}`,
    [Type.ORDER_CANCEL]: '订单取消返还',
    [Type.SCHOOL_SEND]: '机构发放',
    [Type.TERRITORY]: '形式判断消耗',
    [Type.GIFT_PURCHASE]: `${game}礼物赠送${product}`,
    [Type.RANKINF_REWARD]: '人气排行奖励',
    [Type.SUDOKU_NEW]: '数独视频购买',
    [Type.GOSOLVE_WINORLOSE]: `${game}死活题挑战`,
    [Type.SUDOKU_BUY_SIMULATION]: '数独模拟题购买',
    [Type.COMPETITION_GOLD_PAY]: `${game}赛事金币报名`,
    [Type.LOTTERY]: '转盘抽奖',
    [Type.BRIDGE_MEMBER]: '桥牌会员购买',
    [Type.DAILY_PRACTICE]: '每日练习',
    [Type.RUSH_POINT_HEALTH]: `${game}闯关生命值`,
    [Type.DAILY_CHAMPION]: `${game}冠军奖励`,
    [Type.WORK_SIGN_IN]: '活动获得',
  };
  // With `||` a phrase that is empty, such as the daily question of a bill without a game, would
  // turn into 其它; `??` lets it stand.
  return texts[bill.type] ?? '其它';
}

/**
 * Only the states with an `aside` show popularity; the others leave that text empty.
 */
const PROP_WORDS: Partial<Record<PropBillState, { lead: string; aside?: string }>> = {
  [PropBillState.system]: { lead: '【系统赠送】' },
  [PropBillState.bought]: { lead: '【购买】' },
  [PropBillState.boughtInGame]: { lead: '【购买】' },
  [PropBillState.signIn]: { lead: '【签到奖励】' },
  [PropBillState.levelReward]: { lead: '【闯关奖励】' },
  [PropBillState.given]: { lead: '赠送', aside: '赠送人气值' },
  [PropBillState.membership]: { lead: '【会员赠送】' },
  [PropBillState.popularityReward]: { lead: '【人气奖励】' },
  [PropBillState.received]: { lead: '获得', aside: '获得人气值' },
};

/**
 * For the state `given`, a product 花, quantity 2 and no popularity, the result is 赠送【花】*2 with the
 * aside 赠送人气值0.
 */
export function propTexts({ state, productName, quantity, popularity }: PropBill): { text: string; aside: string } {
  const words = PROP_WORDS[state];
  return {
    text: words ? `${words.lead}【${productName}】*${quantity}` : '',
    aside: words?.aside ? `${words.aside}${popularity ?? 0}` : '',
  };
}

/*
 * Gives the activity screens their wording, colours and icons as plain data. An exchange activity
 * adds the name of its currency and the screen name of its shop, and its rules are built from that
 * same currency name.
 */
import { CalendarHeart, Candy, Flower2, type LucideIcon } from 'lucide-preact';

/** What sets one activity's screens apart from another's. */
export interface Dress {
  title: string;
  slogan: string;
  icon: LucideIcon;
  ground: string;
  rules: readonly string[];
}

/**
 * The shop names are keys under which screens are registered, so a renamed screen must be renamed
 * here too.
 */
export interface ExchangeDress extends Dress {
  goldName: string;
  shop: 'UIChildrenSignShop' | 'UIMotherSignShop';
}

const DAILY_RULE = '活动期间每天登录、完成对弈即可领取当天的奖励，已完成而未领取的奖励可在活动结束前补领。';

/**
 * Pass the same word as goldName, or the rules will speak of another currency than the screens.
 */
const exchangeRules = (goldName: string) => [
  DAILY_RULE,
  `收集到的${goldName}可在商店兑换礼物，每件礼物的兑换次数有限。`,
  `活动结束后${goldName}将会清空，请及时兑换。`,
];

export const WORK: Dress = {
  title: '七日礼',
  slogan: '日日落子 天天有礼',
  icon: CalendarHeart,
  ground: 'var(--teal-ground)',
  rules: [DAILY_RULE, '累计登录达到指定天数另有奖励，登录不必连续。', '任选奖励只能领取一种，领取后不可更换。'],
};

export const CHILDREN: ExchangeDress = {
  title: '糖果节',
  slogan: '下棋攒糖果 甜蜜换好礼',
  icon: Candy,
  ground: 'linear-gradient(#3d2a6b, #603297)',
  goldName: '糖果',
  shop: 'UIChildrenSignShop',
  rules: exchangeRules('糖果'),
};

export const MOTHER: ExchangeDress = {
  title: '感恩母亲节',
  slogan: '一局一枝花 寸草报春晖',
  icon: Flower2,
  ground: 'linear-gradient(#6e1f3a, #a33a58)',
  goldName: '康乃馨',
  shop: 'UIMotherSignShop',
  rules: exchangeRules('康乃馨'),
};

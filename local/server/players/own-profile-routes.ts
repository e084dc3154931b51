/*
 * Lets players read and edit their own profile, choose an avatar and claim an entry code with a
 * phone number. An update is first gathered by `changesOf`, which checks each field it takes, and
 * only then written in one go. One bad field therefore refuses the whole request and leaves the
 * record as it was.
 */
import { AuthStatus } from '#protocol/replies/profile.ts';
import { HOUR } from '../calendar.ts';
import type { Context } from '../context.ts';
import type { Params } from '../params.ts';
import { RealNames } from '../real-name/real-names.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';
import { avatarAddress } from './avatars.ts';
import { isReserved } from './names.ts';
import type { Player } from './player.ts';
import { type PlayerFields, Players } from './players.ts';

/**
 * Numbers 1 to 32, since `create` also counts from 1.
 */
const AVATARS = Array.from({ length: 32 }, (_, index) => avatarAddress(index + 1));

/** The one that the player was given at first may lie outside the set. */
const avatarsFor = ({ avatar }: Player) => [...new Set([...AVATARS, avatar])].filter(Boolean);

/**
 * Two to six Chinese characters, Latin letters, digits, underscores or hyphens. A name like 官方客服
 * has the right form and is stopped only by the second check.
 */
function checkedNickName(text: string): string {
  if (!/^[\u4e00-\u9fa5\w-]{2,6}$/.test(text)) refuse('昵称须为2-6位字符');
  return isReserved(text) ? refuse('该昵称不可使用') : text;
}

function checkedBirthday(text: string, now: number): string {
  const [year = 0, month = 0, day = 0] = text.split('-').map(Number);
  const date = new Date(Date.UTC(year, month - 1, day));
  // `Date` rolls impossible days over: 2023-2-29 becomes 2023-3-1, which no longer equals the
  // text. The same comparison refuses leading zeros, so 2000-2-29 passes and 2000-02-29 does not.
  if (text !== `${date.getUTCFullYear()}-${date.getUTCMonth() + 1}-${date.getUTCDate()}`) refuse('生日格式不正确');
  // The player's day may have begun up to 14 hours before the one in Greenwich.
  return date.getTime() <= now + 14 * HOUR ? text : refuse('生日不能晚于今天');
}

/**
 * Only the fields named here are read, so a balance or review status sent along has no effect.
 * Fields that were not sent stay out of the result, and `update` then keeps their stored values.
 */
function changesOf(player: Player, params: Params, now: number): PlayerFields {
  const changes: PlayerFields = {};
  if (params.raw('nick_name') !== undefined) changes.nickName = checkedNickName(params.text('nick_name'));
  // Sent as 1 or 2 but stored as the word.
  if (params.has('sex')) changes.sex = params.oneOf('sex', [1, 2]) === 1 ? '男' : '女';
  if (params.has('birthday')) changes.birthday = checkedBirthday(params.text('birthday'), now);
  if (params.has('province')) changes.province = params.text('province', 20);
  if (params.has('city')) changes.city = params.text('city', 20);
  if (params.has('avatar')) changes.avatar = params.oneOf('avatar', avatarsFor(player));
  if (params.has('screen')) changes.screen = params.oneOf('screen', [0, 1]);
  return changes;
}

/** What a player reads and edits of their own record. */
export function ownProfileRoutes(routes: Routes, ctx: Context): void {
  // Keyed by the code, so a code belongs to one player at a time, while a player may hold several.
  const entries = ctx.db.collection<{ playerId: string; phone: string }>('entry_codes');
  ctx.service(Players).deleted.add((playerId) => entries.removeWhere('playerId', playerId));

  routes.get('api/player/info', ({ player }) => {
    const { authStatus, sex, birthday, mobile, province, city } = ctx.service(RealNames).settled(player);
    // `auth` is 1 only for a successful review; every other status gives 0.
    return { auth: Number(authStatus === AuthStatus.SUCCESS), authStatus, sex, birthday, mobile, province, city };
  });

  routes.post('api/player/update', ({ player, params }) => {
    const changed = ctx.service(Players).update(player.playerId, changesOf(player, params, ctx.clock.now()));
    // `update` returns the whole record, so the reply picks out the fields that belong in it.
    const { nickName, avatar, sex, birthday, province, city } = changed;
    return { nickName, avatar, sex, birthday, province, city };
  });

  routes.get('api/picture/avatars', ({ player }) => avatarsFor(player));

  routes.post('api/player/bindJl', ({ player: { playerId }, params }) => {
    const [phone = '', eventCode = ''] = [params.optionalText('phone'), params.optionalText('eventCode')];
    if (!/^1\d{10}$/.test(phone)) refuse('手机号码不正确');
    if (!/^[a-z\d]{4,20}$/i.test(eventCode)) refuse('参赛码不正确');
    // A code that nobody holds counts as the player's own and passes. The holder may send it
    // again, which replaces the phone number.
    if ((entries.get(eventCode)?.playerId ?? playerId) !== playerId) refuse('该参赛码已被使用');
    entries.put(eventCode, { playerId, phone });
  });
}

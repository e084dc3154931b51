/*
 * Builds a competition's entry form and checks what comes back. `formFor` takes the plan's fields
 * and fills in what the player's account knows. `readAnswers` walks the same fields, hands each to
 * `answerTo` and returns the texts by field name. Bad input ends in a refusal, which carries the
 * code of `notEligible` when sex, age or invitation rules the player out.
 */
import { DMatchEntryFormType, EntrantSex, MatchRefusal } from '#protocol/competitions.ts';
import { legacyUnescape } from '#protocol/legacy-escape.ts';
import type { DMatchEntryForm } from '#protocol/replies/competitions.ts';
import { AuthStatus } from '#protocol/replies/profile.ts';
import { BEIJING_OFFSET_MS, HOUR } from '../calendar.ts';
import type { Context } from '../context.ts';
import { malformed, parseInput } from '../json.ts';
import { Params } from '../params.ts';
import { Pictures } from '../pictures/pictures.ts';
import { visible } from '../players/names.ts';
import type { Player } from '../players/player.ts';
import { refuse } from '../reply.ts';
import type { Plan } from './plan.ts';

const { TEXT, PHONE, IDCARD, PHOTO, SELECT, INVITE, CHECKOUT } = DMatchEntryFormType;

const INVITE_CODES = ['0000', '8888'];
/**
 * Further pictures are dropped without a refusal.
 */
const MOST_PHOTOS = 3;
const LONGEST_ANSWER = 60;
/**
 * For the first 17 digits of an identity number, whose last character is a check on them.
 */
const ID_WEIGHTS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2];
/** The app takes a birth date as local midnight, which comes this much earlier in the easternmost zone. */
const EARLIEST_ZONE = 14 * HOUR;

export const FIELDS = {
  name: { name: 'name', content: '姓名', type: TEXT, required: 1 },
  sex: { name: 'sex', content: '性别', type: SELECT, required: 1 },
  idCard: { name: 'idCard', content: '身份证号', type: IDCARD, required: 1 },
  mobile: { name: 'mobile', content: '手机号', type: PHONE, required: 1 },
  city: { name: 'city', content: '所在城市', type: TEXT, required: 1 },
  photo: { name: 'photo', content: '参赛照片', type: PHOTO, required: 1 },
  invite: { name: 'invite', content: '邀请码', type: INVITE, tip: '棋社会员请填8888，没有邀请码请保留0000' },
  consent: { name: 'consent', content: '服务协议', type: CHECKOUT, required: 1, link: 'pay-rule' },
} satisfies Record<string, DMatchEntryForm>;

/** By field name. */
export type Answers = Record<string, string>;

const notEligible = (why: string) => refuse(why, MatchRefusal.notEligible);

/** The plan's form, with what is known of the player filled in. */
export function formFor({ form = [] }: Plan, player: Player): DMatchEntryForm[] {
  const known: Answers = { mobile: player.mobile };
  const verified: Answers = player.authStatus === AuthStatus.SUCCESS ? { name: player.name } : {};
  return form.map((field) => {
    // A verified name locks its field. An empty one counts as unverified, so the player can still
    // type it.
    const authentication = verified[field.name] || undefined;
    return { ...field, inputContent: known[field.name] ?? '', authentication, editAble: !authentication };
  });
}

/** The birth dates that a group admits. */
export function birthWindow({ group }: Plan, now: number) {
  if (!group?.ages) return undefined;
  // Adding Beijing's offset before reading the UTC year gives the year in Beijing, which differs
  // for some hours around New Year.
  const year = new Date(now + BEIJING_OFFSET_MS).getUTCFullYear();
  const startOf = (born: number) => Date.UTC(born, 0, 1) - EARLIEST_ZONE;
  const [youngest, oldest] = group.ages;
  // Ages go by calendar year. For ages 8 to 12 in 2024 the window runs from the start of 2012
  // (2024 - 12) to the last millisecond before 2017 (2024 - 8 + 1), both moved 14 hours earlier.
  return { ageStartAt: startOf(year - oldest), ageEndAt: startOf(year - youngest + 1) - 1 };
}

function checkIdNumber(id: string, plan: Plan, now: number): void {
  const sum = ID_WEIGHTS.reduce((total, weight, index) => total + weight * Number(id[index]), 0);
  const born = Date.parse(id.replace(/^\d{6}(\d{4})(\d\d)(\d\d).*/, '$1-$2-$3'));
  // A remainder of 2, for example, calls for X, in upper or lower case. A month such as 13 makes
  // `born` NaN, so the comparison with `now` fails and the number is refused.
  const isSound = /^\d{17}[\dx]$/i.test(id) && '10X98765432'[sum % 11] === id.slice(17).toUpperCase() && born <= now;
  if (!isSound) refuse('请填写正确的身份证号');
  // The 17th digit is odd for men and even for women.
  const sex = Number(id[16]) % 2 ? EntrantSex.men : EntrantSex.women;
  if (plan.sex && plan.sex !== sex) notEligible('您的性别不符合本组别的要求');
  const ages = birthWindow(plan, now);
  // `born` is midnight UTC, and the window's edges lie at 10:00 UTC on 31 December, so a birth on
  // that day still counts for the year that is ending.
  if (ages && (born < ages.ageStartAt || born > ages.ageEndAt)) notEligible('您的年龄不符合本组别的要求');
}

function answerTo(field: DMatchEntryForm, sent: Params, plan: Plan, ctx: Context): string {
  const { type, content, required } = field;
  const ticked = sent.flag('consent') ? 'yes' : '';
  // A tick arrives as the `consent` flag, so `inputContent` is not used for it.
  const text = type === CHECKOUT ? ticked : visible(sent.optionalText('inputContent') ?? '');
  // An optional field left empty ends here, so a blank invitation is not tested as a code.
  if (!text) return required ? refuse(`请完善${content}`) : '';
  // Must come before the length check, which several joined addresses could exceed.
  if (type === PHOTO) {
    const addresses = text.split(',').slice(0, MOST_PHOTOS);
    return addresses.map((address) => ctx.service(Pictures).stored(legacyUnescape(address))).join();
  }
  if (text.length > LONGEST_ANSWER) refuse(`${content}过长`);
  if (type === PHONE && !/^1\d{10}$/.test(text)) refuse('请填写正确的手机号');
  if (type === SELECT && !/^[12]$/.test(text)) refuse(`请完善${content}`);
  if (type === IDCARD) checkIdNumber(text, plan, ctx.clock.now());
  if (type === INVITE && text.split(/[,，]/).some((code) => !INVITE_CODES.includes(code.trim()))) {
    notEligible('邀请码无效，请向赛事主办方确认');
  }
  return text;
}

/** Checks the records that came back against the plan's own fields. */
export function readAnswers(forms: string, plan: Plan, ctx: Context): Answers {
  const records = parseInput(forms);
  const sent = (Array.isArray(records) ? records : malformed()).map((record) => new Params(record));
  const answers = (plan.form ?? []).map((field) => {
    // A field without a record is checked as empty, so a required one is refused. Records for
    // fields outside the plan have no effect, and the first of two with the same name counts.
    const record = sent.find((other) => other.raw('name') === field.name) ?? new Params({});
    return [field.name, answerTo(field, record, plan, ctx)];
  });
  return Object.fromEntries(answers);
}

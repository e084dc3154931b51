/** The lengths of accounts and passwords are those that the screens' messages name. */
export const FRegex = {
  verifyPhoneRegex: (text: string): boolean => /^1\d{10}$/.test(text),
  verifyAccountRegex: (text: string): boolean => /^(?=.*\d)(?=.*[a-z])[a-z\d]{8,18}$/i.test(text),
  verifyPwdRegex: (text: string): boolean => /^\w{6,18}$/.test(text),
  verifyRealAuthRegex: (text: string): boolean => /^(\d{15}|\d{17}[\dx])$/i.test(text),
  verifyNickNameRegex: (text: string): boolean => /^[\u4e00-\u9fa5\w-]{2,6}$/.test(text),
};

const ID_SHAPE = /^(1[1-5]|2[1-3]|3[1-7]|4[1-6]|5[0-4]|6[1-5]|71|8[12])\d{4}(19\d\d|2\d{3})(0[1-9]|1[0-2])\d{5}[\dx]$/i;
const ID_WEIGHTS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2];
const ID_CHECK_CHARACTERS = '10X98765432';

const birthDay = (id: string) => Number(id.slice(12, 14));

/** Local midnight of the birth date in a resident identity number, in milliseconds. */
export function getIdDate(id: string): number {
  return new Date(Number(id.slice(6, 10)), Number(id.slice(10, 12)) - 1, birthDay(id)).getTime();
}

/** The empty text for a valid resident identity number (GB 11643), otherwise what to tell the player. */
export function CheckIdNumber(id: string): string {
  const born = getIdDate(id);
  const sum = ID_WEIGHTS.reduce((total, weight, index) => total + weight * Number(id[index]), 0);
  // A day that its month does not have rolls over into another month.
  const isRealDate = born <= Date.now() && new Date(born).getDate() === birthDay(id);
  const valid = ID_SHAPE.test(id) && isRealDate && ID_CHECK_CHARACTERS[sum % 11] === id.slice(17).toUpperCase();
  return valid ? '' : '请填写正确的身份证号';
}

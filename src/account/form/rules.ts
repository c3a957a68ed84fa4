/** Returns what is wrong with a text; '' if it is right. */
export type Rule = (text: string) => string;

/** The whole text must match the pattern. */
const like =
  (pattern: RegExp, fault: string): Rule =>
  (text) =>
    pattern.test(text) ? '' : fault;

const PASSWORD = /^(?=.*\d)(?=.*[A-Za-z]).{6,12}$/;
const PHONE = /^1[3-9]\d{9}$/;
/** Region, birth date and serial number. Whether the date exists is checked by the platform. */
const CARD = /^[1-9]\d{5}(1[89]|[23]\d)\d\d(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/;

export const accountRule = like(/^[A-Za-z0-9]{6,12}$/, '账号格式错误');
export const passwordRule = (fault: string) => like(PASSWORD, fault);
export const phoneRule = like(PHONE, '手机格式错误');
export const realNameRule = like(/^[\u4e00-\u9fa5]{2,4}$/, '姓名格式错误');
export const cardRule = like(CARD, '身份证格式错误');
export const nickNameRule = like(/^[A-Za-z\u4e00-\u9fa5]{2,6}$/, '昵称格式错误');

/** Returns why no code can be sent to a number; '' if it can. */
export function codeFault(phone: string): string {
  if (!phone) return '手机号码不能为空！';
  if (phone.length !== 11) return '请输入11位手机号码！';
  return PHONE.test(phone) ? '' : '请输入有效的手机号码！';
}

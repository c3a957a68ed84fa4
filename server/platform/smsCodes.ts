import { randomInt } from 'node:crypto';
import { seconds } from '../core/time';

/** The purposes of a code. A code works for its own purpose only. */
export const TO_BIND = 1;
export const TO_SIGN_IN = 2;
export const FOR_PASSWORD = 3;

export const WRONG_CODE = '验证码错误或已过期';
const LIFE = 5 * 60;
const TRIES = 5;

interface Sent {
  code: string;
  until: number;
  triesLeft: number;
}
const codes = new Map<string, Sent>();

/** Sends a code. It is printed in the terminal, since there is no phone. */
export function sendCode(phone: string, kind: number): boolean {
  if (!/^1\d{10}$/.test(phone)) return false;
  const code = String(randomInt(1_000_000)).padStart(6, '0');
  codes.set(`${phone} ${kind}`, { code, until: seconds() + LIFE, triesLeft: TRIES });
  console.info(`SMS to ${phone}: ${code}`);
  return true;
}

/** Checks a code. Each works once. */
export function takeCode(phone: string, kind: number, code: string): boolean {
  const key = `${phone} ${kind}`;
  const sent = codes.get(key);
  if (!sent || sent.until < seconds() || sent.triesLeft-- <= 0) return false;
  if (sent.code !== code) return false;
  return codes.delete(key);
}

/*
 * Checks signatures and encoded bodies against Node's own MD5, so the expected hashes don't come
 * from the library that the signing code uses. Form posts are compared with literal texts and then
 * parsed back. Service requests are rebuilt from a template with the names in sorted order. The
 * keys are read from the settings, so the tests hold for whatever values are configured.
 */
import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import { settings } from '~/config/settings';
import { type FormFields, formBody, getSignedPostBody, SendWebMd5String } from './signing';

const md5 = (text: string) => createHash('md5').update(text).digest('hex');

const guest = {
  machineId: 'fffff1703580512345',
  selfId: '1',
  appId: 1888,
  channel: 'qb01',
  ts: 1703580600000,
  version: '1.0.0',
};

// The signed text follows the sorted names, while the body keeps the order of declaration. In the
// third case `Sign` comes first because capitals precede small letters, and `phone` precedes
// `phone_code`, which gives 12345.
test.each<[name: string, fields: FormFields, signedText: string, body: string]>([
  [
    'a guest',
    guest,
    '1888qb01fffff1703580512345117035806000001.0.0',
    'machineId=fffff1703580512345&selfId=1&appId=1888&channel=qb01&ts=1703580600000&version=1.0.0&',
  ],
  ['no fields', {}, '', ''],
  [
    'names sorted by character code',
    { phone_code: 5, phone: 4, appId: 3, account: 2, Sign: 1 },
    '12345',
    'phone_code=5&phone=4&appId=3&account=2&Sign=1&',
  ],
  [
    'values that would damage the form',
    { name: '张 三&pid=1', code: '+%#\n', mac: '03:00,7' },
    '+%#\n03:00,7张 三&pid=1',
    'name=%E5%BC%A0%20%E4%B8%89%26pid%3D1&code=%2B%25%23%0A&mac=03:00,7&',
  ],
])('a form post of %s', (_, fields, signedText, body) => {
  expect(SendWebMd5String(fields)).toBe(md5(signedText + settings.Md5_key));
  expect(formBody(fields)).toBe(body);
  // Parsing the body must give back the original values, so escaping loses nothing. Parsed values
  // are texts, hence the `String`.
  const sent = Object.fromEntries(new URLSearchParams(body));
  expect(sent).toEqual(Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, String(value)])));
});

/**
 * Declared in reverse order of names, so the expected text only matches if the fields are really
 * sorted. The empty `source` must still appear as `source=&`.
 */
const client = {
  ver: '1.0.0',
  uuid: '0123456789abcdef0123456789abcdef',
  ts: 1703580600000,
  source: '',
  serverid: 1,
  os: 'wap',
  model: 'iPhone7,1',
  mac: '03:00:00:00:00:00',
  imei: '000000000000000',
  appid: 0,
};

test.each<[phone: string, escaped: string]>([
  ['13800000000', '13800000000'],
  ['1&sign=二', '1%26sign%3D%E4%BA%8C'],
])('a service request for the phone %s', (phone, escaped) => {
  const text = (value: string) =>
    'appid=0&imei=000000000000000&mac=03:00:00:00:00:00&model=iPhone7,1&os=wap&' +
    `phone=${value}&serverid=1&source=&ts=1703580600000&uuid=0123456789abcdef0123456789abcdef&ver=1.0.0&`;
  // The signature covers the phone as typed, the body carries it escaped. Signing the escaped form
  // would give another hash for the second phone.
  const sign = md5(`${text(phone)}appkey=${settings.APP_KEY}`);
  expect(atob(getSignedPostBody({ phone, ...client }))).toBe(`${text(escaped)}sign=${sign}`);
});

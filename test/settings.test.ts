/*
 * Feeds JSON texts of build settings to `faultsIn` and compares the messages it returns, mostly
 * after changing single practice settings.
 */
import { expect, test } from 'vitest';
import practice from '~/config/practice.json';
import { faultsIn } from '../scripts/build/settings';

/**
 * `JSON.stringify` leaves out keys that are `undefined`, so `serverHost: undefined` removes that
 * setting. Several faults are joined with a semicolon.
 */
const built = (changes: object) => faultsIn(JSON.stringify({ ...practice, ...changes })).join('; ');

test('a build names missing and unknown settings, but never their values', () => {
  expect(built({ ServerPort: 443, isNative: true, testServers: null })).toBe('');
  expect(faultsIn()).toEqual([expect.stringMatching(/^it lacks serverHost, loginHost, .*APP_KEY/)]);
  // The unquoted value makes the text invalid, and the message must not repeat it.
  expect(faultsIn('{"APP_KEY": secret}')).toEqual(['it is not readable as JSON']);
  expect(built({ serverhost: 'game.example', serverHost: undefined })).toBe(
    'there is no setting serverhost; it lacks serverHost',
  );
  expect(built({ loginHost: '' })).toContain('loginHost');
  expect(built({ ServerPort: '443' })).toBe('ServerPort has to be a number');
  expect(built({ httpType: 'https' })).toMatch(/^httpType must match/);
  expect(built({ serverHost: 'https://game.example' })).toMatch(/^serverHost must match/);
  expect(built({ system: 'android', wechatApi: '' })).toBe('it lacks wechatApi');
  // For development, only the settings that differ are needed.
  expect(faultsIn('{"isNative":true}', false)).toEqual([]);
});

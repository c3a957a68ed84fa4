import type { Plugin } from 'vite';
import { defaults } from '../../src/config/defaults.ts';
import practice from '../../src/config/practice.json' with { type: 'json' };

/** An example of each setting, which shows its type. */
const EXAMPLES: Record<string, unknown> = { ...practice, ...defaults };

/** Patterns that some settings must match. */
const SHAPES: Record<string, RegExp> = {
  system: /^(android|ios|browser)$/,
  OnlineConfig_review: /^(on|off)$/,
  socketScheme: /^wss?$/,
  httpType: /^https?:\/\/$/,
  serverHost: /^[^\s/]+$/,
  loginHost: /^([^\s/:]+|\[[\da-f:]+\])$/i,
  customerService: /^https?:\/\/[^\s/]/,
  wechatApi: /^(https?:\/\/[^\s/]+)?$/,
  SN: /^.{32}$/,
  byteMap: /^[\da-f]{512}$/i,
};

/** Lists what is wrong with an installation's settings. It never shows a value, since some are secret keys. */
export function faultsIn(text = '', isRelease = true): string[] {
  let given: Record<string, unknown>;
  try {
    given = { ...JSON.parse(text || '{}') };
  } catch {
    return ['it is not readable as JSON'];
  }
  const faults = Object.entries(given).flatMap(([name, value]) => {
    if (!(name in EXAMPLES)) return `there is no setting ${name}`;
    const type = typeof EXAMPLES[name];
    if (typeof value !== type) return `${name} has to be a ${type}`;
    const shape = SHAPES[name];
    return shape && !shape.test(String(value)) ? `${name} must match ${shape}` : [];
  });
  if (!isRelease) return faults;
  const needed = Object.keys(practice).filter((name) => !(name in defaults));
  if (given.system === 'android') needed.push('wechatApi');
  const missing = needed.filter((name) => !given[name]);
  return missing.length ? [...faults, `it lacks ${missing.join(', ')}`] : faults;
}

/** Ends the build if nobody could play with its settings. */
export const checkedSettings = (): Plugin => ({
  name: 'settings',
  // Only a build is a release. Many containers set this variable for everything that they run.
  config(_, { command }) {
    if (command === 'serve' && process.env.NODE_ENV === 'production') process.env.NODE_ENV = 'development';
  },
  configResolved({ command, env, isProduction }) {
    const faults = faultsIn(env.VITE_SETTINGS, command === 'build' && isProduction);
    if (!faults.length) return;
    const help = 'src/config/defaults.ts explains all settings, and practice.json beside it is enough for a trial';
    throw new Error(`VITE_SETTINGS: ${faults.join('; ')}. ${help}.`);
  },
});

import { settings } from '~/config/settings';
import { hosts } from '~/config/state';
import { storage } from '~/engine/storage';

const KEY = 'testServerType';
const DATA = 'dataServer';
const TAPS = 5;
let taps = 0;

/**
 * Whether the data environment was chosen on this device. This is stored; the hosts change only until the next start.
 */
export const isTestingData = () => storage.get(KEY) === DATA;

/** For developers: every fifth tap switches to the other test environment. Returns whether it did. */
export function tapToSwitch(): boolean {
  const { testServers } = settings;
  if (!testServers || ++taps % TAPS) return false;
  if (isTestingData()) storage.remove(KEY);
  else storage.set(KEY, DATA);
  const { loginHost, serverHost } = testServers[isTestingData() ? 'data' : 'development'];
  hosts.FIXED_IP_ADRESS = loginHost;
  settings.serverHost = serverHost;
  return true;
}

import { settings } from '~/config/settings';
import { hosts } from '~/config/state';
import { storage } from '~/engine/storage';

const KEY = 'testServerType';
const DATA = 'dataServer';
const TAPS = 5;
let taps = 0;

/** The data environment was chosen on this device. The hosts hold for one run, this until it is switched back. */
export const isTestingData = () => storage.get(KEY) === DATA;

/** For developers: every fifth tap leads to the other test environment; true when it does. */
export function tapToSwitch(): boolean {
  const { testServers } = settings;
  if (!testServers || ++taps % TAPS) return false;
  if (isTestingData()) storage.remove(KEY);
  else storage.set(KEY, DATA);
  const { loginHost, serverHost } = testServers[isTestingData() ? 'data' : 'development'];
  hosts.FIXED_IP_ADRESS = hosts.Review_Ip = loginHost;
  settings.serverHost = serverHost;
  return true;
}

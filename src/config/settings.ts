import { defaults, type Settings } from './defaults';
import practice from './practice.json';

/** The hosts of the practice servers. They run on the machine that served this page, and the page lists their ports. */
function practiceHosts(): Partial<Settings> {
  const ports = globalThis.document?.getElementById('practice')?.textContent;
  if (!ports) return {};
  const { webPort, hallPort }: Record<'webPort' | 'hallPort', number> = JSON.parse(ports);
  const { hostname } = location;
  const platform = `http://${hostname}:${webPort}`;
  return {
    serverHost: `${hostname}:${webPort}`,
    loginHost: hostname,
    ServerPort: hallPort,
    customerService: `${platform}/chat.html`,
    wechatApi: platform,
  };
}

/** Settings for the practice servers. A production build leaves them out. */
const development = (): Settings => ({
  ...defaults,
  ...practice,
  IS_DEVELOPMENT: true,
  IS_DEBUG_SHOP: true,
  socketScheme: 'ws',
  httpType: 'http://',
  ...practiceHosts(),
});

/** The settings of this installation. `VITE_SETTINGS` holds them as JSON, which the build has checked. */
export const settings: Settings = {
  ...(import.meta.env.PROD ? defaults : development()),
  ...JSON.parse(import.meta.env.VITE_SETTINGS || '{}'),
};

/** True in the Android app, and where a page pretends to be it. In a phone's browser, `system` is `browser`. */
export const isAndroid = () => settings.system === 'android';
export const isIos = () => settings.system === 'ios';
/** True while a store reviews the app: money features and the tutorial are hidden. */
export const isReviewed = () => settings.OnlineConfig_review === 'on';

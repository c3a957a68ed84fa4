import { defaults, type Settings } from './defaults';
import practice from './practice.json';

/** The page of `npm start` is told the ports of the practice servers, which are on the machine that it comes from. */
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

/** What holds for the practice servers, and stays out of a production build. */
const development = (): Settings => ({
  ...defaults,
  ...practice,
  IS_DEVELOPMENT: true,
  IS_DEBUG_SHOP: true,
  socketScheme: 'ws',
  httpType: 'http://',
  ...practiceHosts(),
});

/** What differs from one installation to the next. `VITE_SETTINGS` says it as JSON, which the build has checked. */
export const settings: Settings = {
  ...(import.meta.env.PROD ? defaults : development()),
  ...JSON.parse(import.meta.env.VITE_SETTINGS || '{}'),
};

/** "On Android" is true in the native app and for whoever plays its part; a phone's browser is `browser`. */
export const isAndroid = () => settings.system === 'android';
export const isIos = () => settings.system === 'ios';
/** A store is reviewing the app: money features and the tutorial stay out of sight. */
export const isReviewed = () => settings.OnlineConfig_review === 'on';

import { md5 } from 'js-md5';
import { shell } from '~/common/native/shell';
import { serverTime } from '~/common/tool/serverTime';

/** This client's data and the time, as requests to the web platform need them. */
export const WebPlatformRuntime = {
  /** Part of every "/service" request. */
  client: {
    appid: 0,
    serverid: 1,
    ver: '1.0.0',
    uuid: '0123456789abcdef0123456789abcdef',
    source: '',
    model: 'iPhone7,1',
    mac: '03:00:00:00:00:00',
    imei: '000000000000000',
    os: 'wap',
  },

  /** Lets an app set the data of its device. The key for signing stays a setting. */
  initData(
    model: string,
    uuid: string,
    mac: string,
    appid: number,
    _appKey: string,
    serverid: number,
    source: string,
    ver: string,
    imei: string,
  ) {
    const { _IMEI, _PHONE } = shell;
    Object.assign(this.client, { model, uuid, mac, appid, serverid, source, ver });
    this.client.imei = _PHONE ? md5(_PHONE) : _IMEI || imei;
  },

  /** In milliseconds. */
  receiveServerTime(time: number) {
    serverTime.learn(time / 1000);
  },

  /** The platform's time in milliseconds, cut to whole seconds. */
  getRequestTime() {
    return Math.floor(serverTime.now() / 1000) * 1000;
  },
};

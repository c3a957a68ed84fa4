import { digest } from '../core/accounts';
import { newToken } from '../core/players';
import { seconds } from '../core/time';
import type { Page } from '../core/web';

/** Seconds for which an authorisation is valid. */
const LIFE = 10 * 60;

interface Authorisation {
  openid: string;
  from: string;
  until: number;
}
/** By access token. */
const authorisations = new Map<string, Authorisation>();

const isLive = ({ until }: Authorisation) => until >= seconds();

/** Whether WeChat has just given this openid to this client. The client's own claim proves nothing. */
export const knownToWechat = (openid: string, from: string) =>
  [...authorisations.values()].some((one) => one.openid === openid && one.from === from && isLive(one));

/** Plays the part of WeChat. Every code belongs to another user. */
export const wechatPages: Record<string, Page> = {
  '/login_wx_token.php': ({ query: { code }, from }) => {
    if (!code) return { errcode: 40029, errmsg: '微信授权码无效' };
    const openid = `o${digest(code).slice(0, 27)}`;
    const access_token = newToken();
    authorisations.set(access_token, { openid, from, until: seconds() + LIFE });
    return { openid, access_token, refresh_token: newToken(), scope: 'snsapi_userinfo' };
  },

  '/sns/userinfo': ({ query: { access_token, openid } }) => {
    const known = authorisations.get(access_token);
    if (!known || !isLive(known) || known.openid !== openid) return { errcode: 40001, errmsg: 'invalid credential' };
    return { openid, unionid: `u${openid}`, nickname: '微信玩家', sex: 0, headimgurl: '' };
  },
};

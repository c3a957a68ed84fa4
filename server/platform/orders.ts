import { settings } from '~/config/settings';
import { playerHere } from '../core/accounts';
import { claim } from '../core/claims';
import { newToken, type Player, world } from '../core/players';
import type { Page } from '../core/web';
import { type Pack, packOf, purchase } from '../hall/payments';
import { plainPage } from './page';
import { accept, deny, grant, NOT_SIGNED_IN, refuse } from './replies';

const NO_ORDER = '订单创建失败';

/** Without this, reloading the page would send its form again, and so pay again. */
const FORGET_FORM = `<script>history.replaceState(null, '')</script>`;

/** Gift codes. Each player can use each code once. */
const GIFTS: Record<string, string> = { SKY666: '1001:66600|1201:2', SKY888: '1002:88|1121:5' };

/** Answers an order. The price comes from the catalogue, never from the client. */
const order =
  (answer: (pack: Pack, player: Player) => object): Page =>
  ({ form, from }) => {
    const player = playerHere(form, from);
    const pack = packOf(Number(form.payId));
    return player && pack ? { ...accept(), ...answer(pack, player) } : refuse(NO_ORDER);
  };

/** The order that an app with payments receives. It pays by sending this to "/paid.php". */
const orderText = ({ id }: Pack, { pid }: Player) => `pid=${pid}&payId=${id}&no=${newToken()}`;

/** An order for the SDK of a distribution channel. */
const channelOrder =
  (answer: (orderID: string) => object | string): Page =>
  ({ form: { sessionid, packageid } }) =>
    world.playerOf(sessionid) && packOf(Number(packageid)) ? grant({ OrderID: answer(newToken()) }) : deny(NO_ORDER);

const plainOrder = channelOrder((orderID) => orderID);

/** The payment service. No money flows: every order that is reported as paid gives the goods. */
export const orders: Record<string, Page> = {
  '/pay_channel.php': () => ({ ...accept(), pay_channel_id: 1, app_id: settings.wechatAppId }),
  '/pay_wx.php': order((...what) => ({ xml: { appid: settings.wechatAppId, prepayid: orderText(...what) } })),
  '/pay_zfb.php': order((...what) => ({ str: orderText(...what).replaceAll('&', '&amp;') })),
  '/pay_yi.php': order((...what) => ({
    game_appId: settings.wechatAppId,
    payUrl: `pages/pay?${orderText(...what)}`,
    original_wx_appId: 'gh_000000000000',
  })),
  '/paid.php': order(({ id }, player) => {
    purchase(player, id);
    return {};
  }),
  '/aop/test/auth.php': ({ form, from }) =>
    playerHere(form, from) ? { ...accept(), str: `apiname=auth&amp;target_id=${newToken()}` } : refuse(NOT_SIGNED_IN),

  '/mobilepay/qidianyule/submit': plainOrder,
  '/mobilepay/tenman/submit': plainOrder,
  '/mobilepay/soeasy/submit': channelOrder((OrderID) => ({ OrderID, Sign: newToken() })),
  '/mobilepay/weixin/submit': plainOrder,
  '/mobilepay/alipayapp/submit': plainOrder,

  '/mobilepay/pay/index': ({ query: { sessionid, packageid }, form }) => {
    const player = world.playerOf(sessionid);
    const pack = packOf(Number(packageid));
    if (!player || !pack) return plainPage('支付', '<p>订单已失效，请返回游戏重新购买。</p>');
    if (!form.pay)
      return plainPage(
        '支付',
        `<p>${pack.name}</p><form method="post"><button name="pay" value="1">支付 ${pack.price} 元</button></form>`,
      );
    const result = purchase(player, pack.id) ?? '支付完成';
    return plainPage('支付', `<p>${result}，请返回游戏。</p>${FORGET_FORM}`);
  },

  '/gift_package.php': ({ form, from }) => {
    const { code } = form;
    const player = playerHere(form, from);
    const items = Object.hasOwn(GIFTS, code) && GIFTS[code];
    if (!player || !items) return deny('礼品码无效');
    const { code: refused, msg } = claim(player, `gift ${code}`, items);
    return refused ? deny(msg) : grant();
  },
};

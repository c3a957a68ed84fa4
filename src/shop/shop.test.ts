/*
 * Tests the shop and the screens behind it: the looks of offers, tabs and scrolling, the VIP line,
 * payment channels, buying props with diamonds, and the packs of the fixed table. Catalogues and
 * VIP data are fed in through `arrive`, and screens are built by name and added to a scene. Each
 * test gets a new scene, but `PayInfo`, the goods cache and the online settings are shared, so a
 * test sets the values that it depends on.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { PayInfo, type PayOrderItem } from '~/common/datamodel/hall/PayInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { GOODS_TYPE_GEM } from '~/common/define/goods';
import { SDKMgr } from '~/common/native/SDKMgr';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import '~/app/program';
import { buildPrefab, type ScreenName } from '~/common/ui/screens';
import { prefabs_tips } from '~/common/ui/tips/prefabs_tips';
import { online, session } from '~/config/state';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { PurcharseConfig } from '~/platform/payment/PurcharseConfig';
import { buyPackage } from '~/platform/payment/purchase';
import { WebPlatform } from '~/platform/web/WebPlatform';
import { arrive } from '../../test/help/arrive';
import { offersOf } from './shopOffers';

/** The tips on the screen. */
const tips = () => director.scene!.getComponentsInChildren(prefabs_tips).map(({ m_label }) => m_label.text);

beforeAll(async () => {
  loadSchemas();
  PayInfo.init();
  PurcharseConfig.init();
  GoodsInfoDataCache.init();
  // The goods table loads asynchronously. Looks and names need it, so no test may begin before a
  // known item has its name.
  await vi.waitUntil(() => GoodsInfoDataCache.getGoodsInfoByID(1201).goodsName);
});
beforeEach(() => director.runScene(new Node('scene')));

function open<N extends ScreenName>(name: N) {
  const screen = buildPrefab(name)!;
  director.scene!.addChild(screen.node);
  // One step lets the screen start and register its listeners before data arrives.
  director.step(0.1);
  return screen;
}

const offer = (id: number, goodsType: number, fields: Partial<PayOrderItem> = {}) => ({
  id,
  goodsType,
  price: 6,
  gold: 0,
  goldExtra: 0,
  gift: 0,
  giftExtra: 0,
  limitTimes: 0,
  limitDays: 0,
  isPepeatable: true,
  name: '礼包',
  itemList: '',
  availableTimes: 1,
  gunLevel: 0,
  ...fields,
});
/**
 * With the default awards the coins carry the mark '首充双倍' and the diamonds don't.
 */
function showCatalogue(list: PayOrderItem[], goldAward = 0, diamondAward = 1) {
  arrive(CMD_HALL.QUERY_PAY_ORDER_ITEMS, { goldAward, diamondAward, list });
  director.step(0.1);
}

test('the looks of an offer follow its contents', () => {
  // The extra coins grow by 500,000 per offer and begin at 0, which covers an offer without a
  // bonus.
  const coins = Array.from({ length: 7 }, (_, index) => offer(index, 1, { gold: 2e6, goldExtra: 500_000 * index }));
  const pack = '1201:1|1203:2';
  // Mixes packs of a single kind of goods, packs of two kinds, and goods 77, which has no picture
  // of its own.
  const props = ['1201:5', pack, '1121:1', pack, '77:1', pack, pack].map((itemList, index) =>
    offer(20 + index, 3, { itemList, price: 120 }),
  );
  showCatalogue([...props, ...coins, offer(30, 2, { gift: 60 })]);
  const looks = offersOf(1).map(({ look }) => look);
  // There are six pictures for seven offers, so the last one is used twice.
  expect(looks.map(({ picture }) => picture.at(-1)).join('')).toBe('1234566');
  expect(looks.map(({ bonus }) => bonus).slice(0, 3)).toEqual([undefined, '+50万', '+100万']);
  expect(looks[0]).toMatchObject({ contents: '金币X200万', price: '6元', mark: '首充双倍' });
  expect(offersOf(2)[0]!.look).toMatchObject({ contents: '钻石X60', mark: undefined });
  // One kind of goods shows its own picture and count. Packs of two kinds take numbered pictures
  // by their order among such packs, not by their place in the list: the four here get 1, 2, 3 and
  // 3. The price is a bare number, since props cost diamonds.
  expect(offersOf(3).map(({ look }) => [look.picture, look.contents, look.price])).toEqual([
    ['hall/goods/1201', '礼包X5', '120'],
    ['hall/shop/libao1', '礼包', '120'],
    ['hall/goods/1121', '礼包X1', '120'],
    ['hall/shop/libao2', '礼包', '120'],
    ['hall/shop/libao', '礼包X1', '120'],
    ['hall/shop/libao3', '礼包', '120'],
    ['hall/shop/libao3', '礼包', '120'],
  ]);
});

test('a new catalogue leaves the shop on its tab; an opener can only choose the diamonds', () => {
  const list = [offer(1, 1), offer(2, 1), offer(3, 2), offer(4, 3), offer(5, 3), offer(6, 3)];
  // The second number is how many cards the first tab must show: two for coins, one for diamonds.
  // A `shopType` of 3 therefore opens the coins and not the props.
  for (const [shopType, first] of [
    [1, 2],
    [2, 1],
    [3, 2],
  ]) {
    const shop = open('shopLayer');
    // Must be set before the catalogue arrives, since the shop reads it only until a tab has been
    // shown.
    shop.shopType = shopType!;
    showCatalogue(list);
    expect(shop.m_list.content.children).toHaveLength(first!);
    shop.onClickDaoju();
    showCatalogue(list);
    expect(shop.m_list.content.children).toHaveLength(3);
    // The button of the current tab is the one that can't be pressed.
    expect(shop.buttons.map(({ interactable }) => interactable)).toEqual([true, true, false]);
  }
});

test('a new catalogue keeps the position of the list, and another tab begins at its top', () => {
  // Nine offers in each of two tabs make both lists longer than the window. Ids start at 10 and
  // 20, so they don't collide.
  const list = [1, 2].flatMap((goodsType) =>
    Array.from({ length: 9 }, (_, id) => offer(10 * goodsType + id, goodsType)),
  );
  const shop = open('shopLayer');
  const { content } = shop.m_list;
  showCatalogue(list);
  const top = content.y;
  shop.m_list.scrollToBottom();
  const end = content.y;
  showCatalogue(list);
  expect(content.y).toBe(end);
  shop.onClickZuanshi();
  expect(content.y).toBe(top);
  // Proves that the list really scrolled. If it fitted the window, both positions would be equal
  // and the checks above would pass without meaning.
  expect(end).toBeGreaterThan(top);
});

test('the shop shows what is missing for the next VIP level', () => {
  const shop = open('shopLayer');
  const levels = Array.from({ length: 10 }, (_, vipLevel) => ({
    vipLevel,
    vipCumulativeRechargeAmount: vipLevel * 1000,
    vipDesc: '',
    skinID: 0,
    skinName: '',
    rewardStr: '',
    payID: 0,
    payPrice: 0,
    payGold: 0,
    payGift: 0,
    payRewardStr: '',
    rewardState: false,
    payState: false,
  }));
  // Amounts are in hundredths of a yuan and level 4 needs 4000, so 3850 paid leaves 150, shown as
  // 1.5. At 4200 the difference would be negative and is held at 0. Level 9 is the last of the
  // ten, so no goal follows it.
  const cases: [level: number, paid: number, line: string][] = [
    [3, 3850, '再充值1.5元可升级VIP4'],
    [3, 3993, '再充值0.07元可升级VIP4'],
    [3, 4200, '再充值0元可升级VIP4'],
    [9, 9000, '您的VIP等级已达到满级'],
  ];
  for (const [level, currentCumulativeRechargeAmount, line] of cases) {
    AccountInfo.menberOrder = level;
    arrive(CMD_HALL.VIP_PRIVILEGEN_INFO_LIST, {
      currentCumulativeRechargeAmount,
      vipPrivilegeInfo: levels,
    });
    expect(shop.m_vipTipLabel.text).toBe(line);
  }
});

test('the player sees the payment channels that are open, and is never sent to a closed one', () => {
  // The channel number is a sum of flags: 1 for WeChat, 2 for Alipay, 4 for the third, so 6 means
  // the last two. The third also needs app version 1.0.8. Version 1.0.10 must count as newer,
  // which a comparison as text would get wrong.
  const cases: [payChannel: number, version: string, shown: string, note: string][] = [
    [0, '1.0.8', '', '支付维护中，请稍后再试'],
    [1, '1.0.8', '微信', '支付宝支付维护中，请使用微信支付'],
    [2, '1.0.8', '支付宝', '微信支付维护中，请使用支付宝支付'],
    [4, '1.0.7', '', '支付维护中，请稍后再试'],
    [4, '1.0.8', '易', '支付宝支付维护中，请使用易支付'],
    [6, '1.0.8', '支付宝 易', ''],
    [7, '1.0.10', '微信 支付宝 易', ''],
  ];
  for (const [payChannel, version, names, note] of cases) {
    // Both settings must be in place before the screen is opened.
    online.payChannel = payChannel;
    SDKMgr.appVersion = version;
    const { m_wxPayBtn, m_zfbPayBtn, m_yiPayBtn, m_wxText, m_zfbText } = open('ChooseChargeLayer');
    const buttons = { 微信: m_wxPayBtn, 支付宝: m_zfbPayBtn, 易: m_yiPayBtn };
    // `isLive` is read instead of the node's own flag, so that a button inside a hidden parent
    // isn't counted.
    const usable = Object.entries(buttons).filter(([, { node }]) => node.isLive);
    expect(usable.map(([name]) => name).join(' ')).toBe(names);
    const notes = [m_wxText, m_zfbText].filter(({ node }) => node.isLive);
    expect(notes.map(({ text }) => text).join(' ')).toBe(note);
  }
});

test('unknown payment channels are requested again, and shown as soon as they are known', () => {
  online.payChannel = undefined;
  // The first request calls its failure callback at once, so the screen opens without known
  // channels and shows neither button nor note.
  const ask = vi.spyOn(WebPlatform, 'syncOnlineConfig').mockImplementationOnce((_, noAnswer) => noAnswer!());
  const { m_wxPayBtn, m_wxText } = open('ChooseChargeLayer');
  const shown = () => [m_wxPayBtn.node.active, m_wxText.node.active];
  expect(shown()).toEqual([false, false]);
  // Prepares a successful answer for the next request, which the screen makes by itself within the
  // three seconds below.
  ask.mockImplementationOnce((answer = () => {}) => answer(true, { code: 0, wx_pay: 1 }));
  director.step(3);
  expect(shown()).toEqual([true, false]);
});

test('nobody can buy props for more diamonds than he has', () => {
  const sent = vi.spyOn(PayInfo, 'sendBuyGiftToItemsRequest').mockImplementation(() => {});
  const buy = (
    diamonds: number,
    price: number,
    press: (popup: ReturnType<typeof open<'diamondToPropLayer'>>) => void,
  ) => {
    // The balance is set before the popup opens and gets its offer.
    GoodsInfoDataCache.setGoodsInfoByID(GOODS_TYPE_GEM, diamonds);
    const popup = open('diamondToPropLayer');
    popup.setData(offer(7, 3, { price, itemList: '1201:5' }));
    press(popup);
    popup.onClickBuy();
    return [popup.m_num_label.text, popup.m_all_num.text, popup.m_minus_btn.interactable, popup.m_add_btn.interactable];
  };
  // 250 diamonds pay for four at 60, which makes 240. With 10,000 diamonds a price of 10 would
  // allow 1000, but the number stops at 99.
  expect(buy(250, 60, (popup) => popup.onClickMax())).toEqual(['4', '240', true, false]);
  expect(buy(10_000, 10, (popup) => popup.onClickMax())).toEqual(['99', '990', true, false]);
  expect(buy(250, 60, (popup) => popup.onClickAdd(1))).toEqual(['2', '120', true, true]);
  expect(sent.mock.calls.map(([{ num }]) => num)).toEqual([4, 99, 2]);
  // 50 diamonds don't pay for even one at 60, so the maximum is 0. The next case keeps the initial
  // 1 with no diamonds at all. Both purchases end in the same tip, hence two of them.
  expect(buy(50, 60, (popup) => popup.onClickMax())).toEqual(['0', '0', false, true]);
  expect(buy(0, 60, () => {})).toEqual(['1', '60', false, true]);
  expect(tips()).toEqual(Array(2).fill('您的钻石数量不足,请先购买!'));
});

test('a pack of the fixed table cannot be bought once the shop has none left', () => {
  Object.assign(session.MyUserInfo, { isRealName: true, age: 30 });
  // Offer 75 has none left, which blocks index 20 below, while index 19 can still be bought.
  showCatalogue([offer(74, 1), offer(75, 1, { availableTimes: 0 })]);
  const opens = (index: number, soldOut?: string) => {
    const popup = new Node();
    buyPackage(index, popup, soldOut);
    // The payment choice opens as a child of the given node, so an empty list means that the
    // purchase was refused.
    return popup.children.map(({ name }) => name);
  };
  expect(opens(19, '已购买该礼包！')).toEqual(['ChooseChargeLayer']);
  expect(opens(20, '已购买该礼包！')).toEqual([]);
  expect(tips()).toEqual(['已购买该礼包！']);
  // The catalogue has just two offers and no `soldOut` is given, so the stock isn't checked and
  // the payment choice opens.
  expect(opens(23)).toEqual(['ChooseChargeLayer']);
});

import { EXCHANGE_FOR_MONEY, type ExchangeItem } from '~/common/datamodel/hall/HallExternInfo';
import type { Node } from '~/engine/node';
import type { ExchangeScreen } from './exchangeItem';

// Data for the pictures and tests of single parts

export const offerOf = (state: Partial<ExchangeItem> = {}): ExchangeItem => ({
  id: 4,
  goodType: EXCHANGE_FOR_MONEY,
  price: 1000,
  num: 1000,
  leftNum: 80,
  dayType: 1,
  getNum: 1,
  vipLowest: 1,
  nameStr: '10元',
  poolnum: 100,
  selfLeftNum: 1,
  selfUseNum: 0,
  limitDays: 0,
  canBuyGift: false,
  payID: 0,
  giftLeftNum: 0,
  finish7DayTask: false,
  ...state,
});

/** A screen for tiles, which does nothing. */
export const screenAt = (node: Node): ExchangeScreen => ({
  node,
  isAllowClickExchange: true,
  clickType: 0,
  onClickType() {},
  bindPhone() {},
  realName() {},
  showExchangeJiayoubao() {},
});

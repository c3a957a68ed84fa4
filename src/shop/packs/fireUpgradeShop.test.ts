/*
 * Follows the upgrade popup from the time before its offer is known, through two offers, to the
 * payment that closes it. Answers come in through `arrive` while sending is stubbed.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection } from '~/common/net/connections';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import '~/app/program';
import { buildPrefab } from '~/common/ui/screens';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { arrive } from '../../../test/help/arrive';

vi.spyOn(HallConnection, 'send').mockImplementation(() => {});
beforeAll(() => {
  loadSchemas();
  PayInfo.init();
});

test('the upgrade pack shows the first offer, and closes after any payment', () => {
  director.runScene(new Node('scene'));
  const popup = buildPrefab('upgradeLevelShop')!;
  director.scene!.addChild(popup.node);
  director.step(0.1);
  // No offer has arrived yet, so this click must do nothing rather than fail.
  popup.onclickBuy();
  const rest = { goodsType: 1, goldExtra: 0, gift: 0, giftExtra: 0, limitTimes: 0, limitDays: 0, isPepeatable: true };
  const offer = (gunLevel: number, itemList?: string) =>
    arrive(CMD_HALL.QUERY_PAY_FIRE_ORDER_ITEMS, {
      goldAward: 1,
      diamondAward: 1,
      list: [{ ...rest, id: 121, name: '', price: 9.9, gold: 1_800_000, availableTimes: 1, gunLevel, itemList }],
    });
  // `Object.values` lists the numeric goods ids in ascending order, which fixes the order of the
  // last three texts.
  const shown = () =>
    [popup.m_price_text, popup.m_gun_level1, popup.gold, ...Object.values(popup.daoju)].map(({ text }) => text);
  // Without an item list the cards keep their initial 'X0'.
  offer(5000);
  expect(shown()).toEqual(['9.9元', '5000倍', 'X180万', 'X0', 'X0', 'X0']);
  // Goods 1121 has no label here, so its count of 5 appears nowhere. The multiple is shortened to
  // 10万, but the card count 12000 stays as it is.
  offer(100_000, '1201:3|1121:5|1203:12000');
  expect(shown()).toEqual(['9.9元', '10万倍', 'X180万', 'X3', 'X0', 'X12000']);
  // The price differs from the offer's on purpose: the popup doesn't compare them.
  PayInfo.setPaid({ payID: 1, orderID: '', readResult: 0, itemList: '', price: 600, rewards: [] });
  expect(popup.isValid).toBe(false);
});

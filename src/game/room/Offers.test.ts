/*
 * Checks which offer icons a freshly opened table shows, by feeding the data records directly and
 * looking for the captions.
 */
import { beforeAll, expect, test } from 'vitest';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { arrive } from '../../../test/help/arrive';
import { find } from '../../../test/help/find';
import { openTable } from '../../../test/help/openTable';
import { prepare } from '../../../test/help/visitor';

beforeAll(prepare);

const PACK = {
  id: 1,
  price: 6,
  oldPrice: 9,
  gold: 1,
  gift: 0,
  presentMin: 0,
  presentMax: 0,
  availableTimes: 1,
  name: '',
};

test('new players are offered their package, until they pay or have bought it, and all others the daily gift', () => {
  openTable();
  // The result keeps the order of this list, so an icon that wrongly stays visible beside the
  // other one makes the comparison fail.
  const shown = () => ['新手礼包', '每日特惠'].filter(find);
  AccountInfo.setMenberOrder(0);
  // The daily gift stays hidden as well until it is known whether the package is offered.
  expect(shown()).toEqual([]);
  arrive(CMD_HALL.NEW_PLAYER_GIFT, PACK);
  expect(shown()).toEqual(['新手礼包']);
  AccountInfo.setMenberOrder(1);
  expect(shown()).toEqual(['每日特惠']);
});

test('the weekly packs are offered at once if the hall has them, without waiting for another answer', () => {
  // The mark is set before the table opens, and no answer follows.
  UIManager.setTipsMark(UIManager.WEEK_DISCOUNT, true);
  openTable();
  expect(find('每周特惠')).toBeTruthy();
});

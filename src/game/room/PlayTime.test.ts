/*
 * Stores 300 seconds before the table opens, because the feature reads them only once, when it is
 * made; play and a reward with code 0 must then each show in the store.
 */
import { expect, test } from 'vitest';
import { loadPlayTime, savePlayTime } from '~/activities/luckyCat/playTime';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { ZhaoCaiInfo } from '~/common/datamodel/hall/ZhaoCaiInfo';
import { OWN_CHAIR, openTable } from '../../../test/help/openTable';
import { stepFor } from '../../../test/help/stepFor';

test('the time played, and its new start after a call, are saved before the table is left', () => {
  AccountInfo.userId = OWN_CHAIR;
  savePlayTime(300);
  openTable();
  stepFor(10);
  expect(loadPlayTime()).toBe(310);
  ZhaoCaiInfo.setBackCallMoney({ code: 0, msg: '', reward: 6000 });
  stepFor(2);
  expect(loadPlayTime()).toBe(2);
});

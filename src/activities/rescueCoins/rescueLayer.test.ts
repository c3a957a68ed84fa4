/*
 * Tests the rescue popup without a server: `send` only records the requests, and `arrive` plays
 * the hall's answers in the order a test needs. Each test starts with a new scene and empty
 * records.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import '~/app/program';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { RescueCoinInfo } from '~/common/datamodel/hall/RescueCoinInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection } from '~/common/net/connections';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import { openPrefab, showTips } from '~/common/ui/screens';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { arrive } from '../../../test/help/arrive';

const send = vi.spyOn(HallConnection, 'send').mockReturnValue(undefined);
beforeAll(() => {
  loadSchemas();
  RescueCoinInfo.init();
});
beforeEach(() => {
  director.runScene(new Node('scene'));
  send.mockClear();
  vi.mocked(showTips).mockClear();
});

test('a player who signs in again before the totals arrive claims nothing a second time', () => {
  openPrefab('rescueLayer', director.scene!);
  director.step(0.1);
  const logIn = () => AccountInfo.setUserInfoAccount(AccountInfo.userInfoAccount);
  logIn();
  arrive(CMD_HALL.HALL_RECV_BENEFIT, { code: 0, gold: 5000, left: 1 });
  logIn();
  const { HALL_RECV_BENEFIT: claim, HALL_QUERY_BENEFIT: query } = CMD_HALL;
  // The popup claims on opening and again at the first login, as no answer has come yet. The
  // answer itself asks for the totals, and the second login then only repeats that query.
  expect(send.mock.calls.map(([code]) => code)).toEqual([claim, claim, query, query]);
});

const REFUSED = { code: 1, msg: '今天已领完' };
// In the first row the 5000 of the totals must not be shown as received, because the claim was
// refused.
test.each([
  ['claim', REFUSED, { code: 0, count: 2, max: 2, gold: 5000 }, '暂时无法领取救济金'],
  ['query', { code: 0, gold: 5000, left: 1 }, REFUSED, '你已经领取5000金币'],
])('a refused %s shows the words of the hall, and what the player has got', (_, claim, query, text) => {
  const popup = openPrefab('rescueLayer', director.scene!)!;
  director.step(0.1);
  arrive(CMD_HALL.HALL_RECV_BENEFIT, claim);
  arrive(CMD_HALL.HALL_QUERY_BENEFIT, query);
  director.step(6);
  expect(vi.mocked(showTips).mock.calls).toEqual([[REFUSED.msg]]);
  // Strips the tags of the rich text, so only the words are compared.
  expect(popup.m_rescueConinCount.text.replace(/<.*?>/g, '')).toBe(text);
});

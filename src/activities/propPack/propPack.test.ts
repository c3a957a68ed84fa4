/*
 * Tests the offers from a used-up card to the open popup, without a hall: sending is replaced by
 * an empty function, and the tests feed in the answers themselves. The manager, `PayInfo` and the
 * refusal counters are shared by the tests, so what one test refuses still counts in the next.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER, GOODS_TYPE_WILD } from '~/common/define/goods';
import { HallConnection } from '~/common/net/connections';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import '~/app/program';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { Label } from '~/engine/widgets/label';
import { arrive } from '../../../test/help/arrive';
import { DaoJuLiBaoLayer } from './DaoJuLiBaoLayer';
import { DaoJuLiBaoManager } from './DaoJuLiBaoManager';

const send = vi.spyOn(HallConnection, 'send').mockImplementation(() => {});
const room = () => director.scene!;
function offers() {
  // A destroyed popup stays among the children until the frame ends, so without this step a closed
  // one would still be counted.
  director.step(0.1);
  return room().getComponentsInChildren(DaoJuLiBaoLayer);
}
/**
 * A new scene also gets rid of a popup left open by the test before, which would make `checkPopup`
 * return true without a request.
 */
const enter = () => director.runScene(new Node('scene'));

/** A card runs out, and the hall sends its pack. */
function runOut(card: number) {
  // The request comes first because it stores the parent. An answer without a stored parent opens
  // nothing.
  const isOffered = DaoJuLiBaoManager.checkPopup(room(), card);
  answer(card);
  return isOffered;
}
function answer(card: number) {
  // The card is deliberately second in the list, so that the first test can see it moved to the
  // front.
  const pack = { id: card, price: 9.9, gold: 600_000, gift: 0, name: '', itemList: `1202:5|${card}:10` };
  if (card === GOODS_TYPE_WILD) arrive(CMD_HALL.QUERY_DAOJU_LIBAO_WILD, pack);
  else arrive(CMD_HALL.QUERY_DAOJU_LIBAO_SCATTER, pack);
}

beforeAll(() => {
  loadSchemas();
  PayInfo.init();
  DaoJuLiBaoManager.init();
  AccountInfo.userId = 77;
});

test('a card that has run out opens one offer, with its own goods and the card first', () => {
  enter();
  // No pack exists for this card, so nothing may be sent. The count of 0 holds only while no
  // earlier test has asked for a pack.
  expect([DaoJuLiBaoManager.checkPopup(room(), GOODS_TYPE_LOCK), send.mock.calls.length]).toEqual([false, 0]);
  // Both run out at once: the first answer opens its pack, the second is ignored.
  DaoJuLiBaoManager.checkPopup(room(), GOODS_TYPE_SCATTER);
  expect([runOut(GOODS_TYPE_WILD), runOut(GOODS_TYPE_SCATTER), offers().length]).toEqual([true, true, 1]);
  const texts = offers()[0]!
    .node.getComponentsInChildren(Label)
    .map(({ text }) => text);
  for (const text of ['狂暴礼包', '狂暴卡', 'x10', '金币x600000', '钻石x0', '瞄准卡x5', '9.9元'])
    expect(texts).toContain(text);
});

test("after three refusals of a pack it is not offered again that day, and purchases don't count", () => {
  enter();
  runOut(GOODS_TYPE_WILD);
  expect(offers()).toHaveLength(1);
  // A payment destroys the popup without calling `onRefused`, so the three refusals below are
  // still all accepted.
  PayInfo.setPaid({ payID: 1, orderID: '', readResult: 0, itemList: '', price: 600, rewards: [] });
  expect(offers()).toEqual([]);
  for (let times = 0; times < 3; times++) {
    expect(runOut(GOODS_TYPE_WILD)).toBe(true);
    offers()[0]!.onClickClose();
  }
  // The wild card has reached its limit of 3, but the scatter card counts under its own tag and is
  // still offered.
  expect([runOut(GOODS_TYPE_WILD), runOut(GOODS_TYPE_SCATTER)]).toEqual([false, true]);
  offers()[0]!.onClickClose();
  const now = clock.date();
  // 86,400,000 milliseconds are one day, so the refusals above belong to yesterday.
  vi.spyOn(clock, 'date').mockReturnValue(now + 86_400_000);
  expect(runOut(GOODS_TYPE_WILD)).toBe(true);
});

test('an offer that arrives after the player has left is dropped, and the next table gets its own', () => {
  enter();
  DaoJuLiBaoManager.checkPopup(room(), GOODS_TYPE_SCATTER);
  enter();
  // The stored parent went away with the first scene. The manager forgets it on this answer, and
  // the next request stores the new scene.
  answer(GOODS_TYPE_SCATTER);
  expect(offers()).toEqual([]);
  expect([runOut(GOODS_TYPE_SCATTER), offers().length]).toEqual([true, 1]);
});

/*
 * Runs the deposit popup in a bare scene, from the refused click through the payment to the
 * closing of popup and agreement. Time moves only through director.step.
 */
import { expect, test, vi } from 'vitest';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import '~/app/program';
import { openPrefab, showTips } from '~/common/ui/screens';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { Button } from '~/engine/widgets/button';
import * as purchase from '~/platform/payment/purchase';

// Only buyOffer is replaced, so no real payment starts and its calls can be counted.
vi.mock(import('~/platform/payment/purchase'), async (original) => ({ ...(await original()), buyOffer: vi.fn() }));

test("a deposit needs the player's agreement and is paid once, and its goods close both popups", () => {
  director.runScene(new Node('scene'));
  const open = () => {
    const popup = openPrefab('payDingjin', director.scene)!;
    popup.setData({ id: 301, price: 10 } as Parameters<typeof popup.setData>[0]);
    director.step(0.1);
    return popup;
  };
  const popup = open();
  const pay = popup.node.getComponentsInChildren(Button).at(-1)!;
  pay.click();
  expect([vi.mocked(showTips).mock.calls[0]![0], popup.isValid]).toEqual(['需同意预售协议', true]);
  popup.checkBox.isChecked = true;
  pay.click();
  pay.click();
  // Two clicks after agreeing must leave exactly one call, because the first of them already
  // finishes the popup.
  expect(vi.mocked(purchase.buyOffer).mock.calls).toMatchObject([[{ id: 301, price: 10 }, {}]]);

  const other = open();
  other.onClickXieyi();
  director.step(0.1);
  // A copy with the same content is enough to notify the bindings of both popups.
  HallGoodsInfo.setOffsetGoodsInfo({ ...HallGoodsInfo.offsetGoodsInfo });
  expect([popup.isValid, other.isValid]).toEqual([false, false]);
});

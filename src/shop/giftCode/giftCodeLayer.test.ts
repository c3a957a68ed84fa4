/*
 * Plays a player who types, holds and submits in the gift code popup, with the clipboard and the
 * platform's request replaced by spies. The steps share one popup, so each expected text depends
 * on what the field held before.
 */
import { expect, test, vi } from 'vitest';
import { showTips } from '~/common/ui/screens';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { ports } from '~/engine/ports';
import { touches } from '~/engine/touch';
import { WebPlatform } from '~/platform/web/WebPlatform';
import prefab from './giftCodeLayer.prefab';

test('a code has only letters and digits, can be pasted by a long press, and is sent once it is long enough', async () => {
  const sent = vi.spyOn(WebPlatform, 'requestGiftPackage').mockReturnValue();
  vi.spyOn(ports, 'pasteText').mockResolvedValue(' SKY666\n');
  const popup = prefab.build();
  const box = popup.m_codeEditBox;
  director.runScene(new Node('scene'));
  director.scene!.addChild(popup.node);
  director.step(0.1);
  // Reading the tips also empties the record, so each check sees just those since the last one.
  const tips = () =>
    vi
      .mocked(showTips)
      .mock.calls.splice(0)
      .map(([text]) => text);

  popup.onClickExchange();
  // The third key makes 'AB-', which is rejected and put back to 'AB', so that the last key gives
  // 'AB1'.
  for (const letter of 'AB-1') box.type(box.text + letter);
  expect(box.text).toBe('AB1');
  popup.onClickExchange();
  expect(tips()).toEqual(['请输入礼品码', '礼品码只能是英文字母或者数字', '请输入完整的礼品码']);

  const { x, y } = box.node.toWorld();
  // A press of 0.25 seconds is below the limit of 0.3 and changes nothing. One of 0.4 pastes the
  // trimmed code over the old text.
  for (const [seconds, text] of [
    [0.25, 'AB1'],
    [0.4, 'SKY666'],
  ] as const) {
    touches.start(1, x, y);
    director.step(seconds);
    touches.end(1, x, y);
    // Pasting is asynchronous, so pending promises must settle before the text is checked.
    await new Promise(setImmediate);
    expect(box.text).toBe(text);
  }
  vi.spyOn(ports, 'pasteText').mockResolvedValue('');
  touches.start(1, x, y);
  director.step(0.4);
  touches.end(1, x, y);
  await new Promise(setImmediate);
  expect([box.text, ...tips()]).toEqual(['SKY666', '没有读到剪贴板，请手动输入']);
  // 'SKY666' has exactly the six characters that a code needs at least.
  popup.onClickExchange();
  expect(sent.mock.calls.map(([, code]) => code)).toEqual(['SKY666']);
  expect(popup.isValid).toBe(false);
});

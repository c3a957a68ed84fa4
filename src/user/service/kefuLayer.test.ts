/*
 * Drives the popup through its inputs and its button, and reads the result from the tips. It
 * starts with questions that are refused before anything is sent, then plays one refusal by the
 * hall and one success, and finally opens the common questions.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { KefuInfo } from '~/common/datamodel/hall/KefuInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { canvas, loadScene, showTips } from '~/common/ui/screens';
import { director } from '~/engine/director';
import { arrive } from '../../../test/help/arrive';
import { connect, play, prepare, read, signIn, tap } from '../../../test/help/visitor';
import { kefuLayer } from './kefuLayer';

beforeAll(prepare);

test('a complete question is sent once; after a refusal it can be sent again', async () => {
  connect(1);
  const { signOut } = signIn();
  loadScene('kefuLayer');
  director.step(0);
  const popup = canvas()!.getComponent(kefuLayer)!;
  const tips = vi.mocked(showTips).mock.calls;
  // Returns the latest tip, which can be an older one if this press showed none.
  const send = (content: string, number = '') => {
    popup.m_content.text = content;
    popup.m_Number.text = number;
    popup.onSendButton();
    return tips.at(-1)?.[0];
  };
  // The length is checked before the contact, so only the last text, with exactly five characters,
  // gets as far as the missing contact.
  expect(['', '四个汉字', '问'.repeat(151), '五个汉字啊'].map((text) => send(text))).toEqual([
    '反馈内容字数不得低于5个汉字',
    '反馈内容字数不得低于5个汉字',
    '反馈内容字数超过150个汉字',
    '请选择联系方式',
  ]);
  await tap('选择联系方式', '微信');
  expect(send('问'.repeat(150))).toBe('请输入联系方式');

  // Swallows only the first request, so that the refusal below is its only answer. The second
  // request goes out normally.
  const sent = vi.spyOn(KefuInfo, 'sendQuestionRequest').mockImplementationOnce(() => {});
  send('金币没有到账', 'pilot');
  arrive(CMD_HALL.KEFU_SEND_QUESTION, { code: 1, msg: '请稍后再试' });
  await read('请稍后再试');
  send('金币没有到账', 'pilot');
  await read('发送成功');
  // The chosen contact is the second in `CONTACTS`, hence type 2.
  expect(sent).toHaveBeenLastCalledWith({ type: 2, number: 'pilot', content: '金币没有到账' });
  expect(send('还有一个问题', 'pilot')).toBe('您已发送消息');

  await tap('常见问题');
  await read('技能卡如何使用？');
  await play(0.1);
  signOut();
});

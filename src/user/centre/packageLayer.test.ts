/*
 * Plays the player's own page against the test server: binding an account, changing the nickname
 * and choosing a head. Each test starts with a new player on a newly loaded `packageLayer` and
 * works through taps and texts on the screen. The results are checked on both sides, in the
 * client's `AccountInfo` or on the screen and in the server's `player`.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { admit } from '#server/core/accounts';
import { type Player, world } from '#server/core/players';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { loadScene } from '~/common/ui/screens';
import { headPicture } from '~/common/widget/assets';
import { newUserInfo, session } from '~/config/state';
import { director } from '~/engine/director';
import { EditBox } from '~/engine/widgets/editBox';
import { arrive } from '../../../test/help/arrive';
import { find } from '../../../test/help/find';
import { connect, play, playUntil, prepare, read, signIn, tap } from '../../../test/help/visitor';

/**
 * Keeps the log quiet and records its calls; the first test reads the verification code from them.
 */
const sms = vi.spyOn(console, 'info').mockImplementation(() => {});

beforeAll(prepare);
let player: Player;
// Vitest runs the returned `signOut` after each test, so no connection or player carries over to
// the next.
beforeEach(() => {
  connect(1);
  session.MyUserInfo = newUserInfo();
  const signedIn = signIn();
  player = signedIn.player;
  admit(player, 'here');
  session.MyUserInfo.pid = player.pid;
  loadScene('packageLayer');
  return signedIn.signOut;
});

/**
 * Fills the live edit boxes in the order of the tree and leaves further boxes as they are. More
 * texts than boxes would throw, so the form must be open first.
 */
const type = (...texts: string[]) => {
  const boxes = director.stage.getComponentsInChildren(EditBox).filter(({ node }) => node.isLive);
  for (const [index, text] of texts.entries()) boxes[index]!.text = text;
};

test('a guest binds an account; the message about it closes the form, and the button then changes the password', async () => {
  await tap('绑定账号');
  await read('立即绑定');
  type('pilot2', 'abcde1', 'abcde1', '13811117777');
  await tap('发送验证码');
  await read('验证码已发送');
  // The code is the last six characters of the latest logged call. The four other fields are
  // written again because `type` starts at the first box.
  type('pilot2', 'abcde1', 'abcde1', '13811117777', String(sms.mock.calls.at(-1)).slice(-6));
  // The first phone number brings coins.
  await tap('立即绑定', '确定', '收下奖励');
  await play(0.2);
  expect([find('立即绑定'), Boolean(find('已绑定'))]).toEqual([null, true]);
  await tap('修改密码');
  await read('确认修改');
});

test('the nickname changes once, and only to a free one', async () => {
  // Another player takes the name first, so the hall has to refuse it.
  world.createPlayer().nickName = '云端飞侠';
  await tap('改名');
  await read('确认修改');
  type('云端飞侠');
  await tap('确认修改');
  await read('您输入的昵称与其他玩家重复，请重新输入！');
  // A refused name must not use up the change.
  expect(AccountInfo.isChangeNickName).toBe(false);
  type('新飞侠');
  await tap('确认修改');
  // Waits for the server's record first, then reads the name on the screen.
  await playUntil('new name', () => player.nickName === '新飞侠');
  await read('新飞侠');
  await play(0.2);
  expect([find('确认修改'), find('改名')]).toEqual([null, null]);
});

test('the free change is used up also if the hall never answers it', async () => {
  // Changes the name on the server without sending the answer, for one call only. The client has
  // to learn the new name in another way.
  vi.spyOn(AccountInfo, 'sendChangeNickNameRequest').mockImplementationOnce((nickName) => {
    player.nickName = nickName;
    Object.assign(player.parts.profile!, { isChangeNickName: true });
  });
  await tap('改名');
  await read('确认修改');
  type('无声飞侠');
  await tap('确认修改');
  await playUntil('new name', () => AccountInfo.nickName === '无声飞侠');
  await play(1);
  expect([find('确认修改'), find('改名')]).toEqual([null, null]);
});

test('a new head shows at once, and changes back if the hall refuses it', async () => {
  await tap(headPicture(AccountInfo.faceId));
  await read('更换头像');
  await tap(headPicture(3));
  // No time has passed since the tap, so this is the client's own change, before any answer.
  expect(AccountInfo.faceId).toBe(3);
  await playUntil('new head', () => player.faceID === 3);
  await play(0.2);
  // A tap leaves the popup open, so the next head can be chosen directly.
  await tap(headPicture(4));
  // Delivers a refusal to the client by hand. The face falls back to 3, the last one that the hall
  // accepted.
  arrive(CMD_HALL.CHANGE_FACEID, { code: 2 });
  expect(AccountInfo.faceId).toBe(3);
});

/*
 * Plays the paid change of name through the real popup against a test player: two refusals, a
 * success at the exact price, and a success whose answer never arrives. The steps share one
 * player, so each builds on the name left by the one before.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { COINS } from '#server/core/players';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection } from '~/common/net/connections';
import { NO_ANSWER } from '~/common/net/HttpHelper';
import { loadScene } from '~/common/ui/screens';
import { director } from '~/engine/director';
import { EditBox } from '~/engine/widgets/editBox';
import { connect, play, playUntil, prepare, read, signIn, tap } from '../../../test/help/visitor';

beforeAll(prepare);

test('a further change of name costs 100000 coins, and keeping the old one costs nothing', async () => {
  connect(1);
  const { player, signOut } = signIn();
  const { nickName } = player;
  const enter = async (coins: number) => {
    player.goods.set(COINS, coins);
    loadScene('hallLayer');
    await play(1);
    loadScene('nameChangeLayer');
    await read('随机');
  };
  await enter(99_999);
  // The box still holds the present name, and that is refused before the coins are counted.
  await tap('确认修改');
  await read('新昵称与原昵称相同，不需要修改！');
  // A new name gets past the first check; then 99999 < 100000 refuses it.
  await tap('随机', '确认修改');
  await read('您的金币数少于10万，不能修改昵称！');
  expect(player.nickName).toBe(nickName);

  await enter(100_000);
  await tap('随机');
  await play(0.1);
  const { text } = director.stage.getComponentsInChildren(EditBox)[0]!;
  await tap('确认修改');
  await playUntil('new name', () => player.nickName === text);
  await read('恭喜你，昵称修改成功！');
  expect(player.count(COINS)).toBe(0);

  // The answer to the next change gets lost.
  await enter(100_000);
  await tap('随机');
  // Bound before the spy replaces the method, so that other messages still reach the real handler.
  const receive = HallConnection.onNetworkSocketReceiveData.bind(HallConnection);
  const lossy = vi.spyOn(HallConnection, 'onNetworkSocketReceiveData').mockImplementation((code, data) => {
    if (code !== CMD_HALL.CHANGE_NICK_NAME) receive(code, data);
  });
  await tap('确认修改');
  // After the wait runs out, findOut() drops the connection, and the new login brings the changed
  // name.
  await read(NO_ANSWER);
  await read('恭喜你，昵称修改成功！');
  // A balance of 0 shows that the lost answer led to one charge, not two.
  expect([AccountInfo.nickName, player.count(COINS)]).toEqual([player.nickName, 0]);
  lossy.mockRestore();
  signOut();
});

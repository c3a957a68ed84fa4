import { beforeAll, expect, test } from 'vitest';
import { COINS } from '#server/core/players';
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
  await tap('确认修改');
  await read('新昵称与原昵称相同，不需要修改！');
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
  signOut();
});

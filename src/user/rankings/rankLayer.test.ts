/*
 * Puts the same ranking into `RankingInfo` twice while the popup is open, then reads the finished
 * rows from its column. The player's name is too long and his score has nine digits, so the
 * shortened forms are checked as well.
 */
import { beforeAll, expect, test } from 'vitest';
import { RankingInfo } from '~/common/datamodel/hall/RankingInfo';
import { canvas, loadScene } from '~/common/ui/screens';
import { headPicture } from '~/common/widget/assets';
import { Label } from '~/engine/widgets/label';
import { Sprite } from '~/engine/widgets/sprite';
import { connect, play, prepare, signIn } from '../../../test/help/visitor';
import { rankLayer } from './rankLayer';

beforeAll(prepare);

test('each answer makes one row for each rank, and only the first ten have a title', async () => {
  connect(1);
  const { signOut } = signIn();
  loadScene('rankLayer');
  await play(0.5);
  const [one] = RankingInfo.wealthRankList.list1;
  const player = { ...one!, nickName: '月下独酌的飞侠', score: 123_456_789, faceID: 7, memberOrder: 0 };
  const list1 = Array.from({ length: 12 }, () => player);
  // The second ranking must replace the rows of the first: 12 are expected, not 24.
  for (const _ of [1, 2]) RankingInfo.setWealthRankList({ list1, list2: [], list3: [] });
  // A ranking shows nine rows at once, and `update` adds the other three one by one, so some
  // frames must pass.
  await play(0.5);
  const rows = canvas()!.getComponent(rankLayer)!.m_layoutNode.children;
  const texts = (rank: number) => rows[rank - 1]!.getComponentsInChildren(Label).map(({ text }) => text);
  expect([rows.length, texts(1), texts(10), texts(12)]).toEqual([
    12,
    ['月下独酌的..', '富垺陶白', '1.23亿'],
    ['10', '月下独酌的..', '时来运转', '1.23亿'],
    ['12', '月下独酌的..', '', '1.23亿'],
  ]);
  // Face 7 is expected to appear as picture 0.
  expect(rows[0]!.getComponentsInChildren(Sprite).map(({ path }) => path)).toContain(headPicture(0));
  signOut();
});

/*
 * Opens the card of a second player against the test server, gives him a VIP card and reads the
 * result in the history. Afterwards it replaces the history by hand, to check which records the
 * card accepts.
 */
import { beforeAll, expect, test } from 'vitest';
import { world } from '#server/core/players';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { openPrefab } from '~/common/ui/screens';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { connect, play, prepare, read, signIn, tap } from '../../../test/help/visitor';

beforeAll(prepare);

test('a gift reaches the other player and appears in the history of both', async () => {
  connect(1);
  const { player, signOut } = signIn();
  const friend = Object.assign(world.createPlayer(), { nickName: '老船长' });
  // Exactly one card, so the first gift succeeds and the second, with the same id, fails.
  player.goods.set(1301, 1);
  director.runScene(new Node('scene'));
  const { nickName, userId: userID, gameId: gameID } = friend;
  // There is a signature, but `signatureIsHide` 1 must keep the bubble hidden; `memberOrder` 0
  // hides the VIP badge.
  const record = { memberOrder: 0, nickName, userID, gameID, score: 10_000, signature: '你好', signatureIsHide: 1 };
  const card = openPrefab('personInfo', director.scene, { before: (card) => card.setData(record) })!;
  await play(0.5);
  expect([card.m_bubble.active, card.m_vipNode.node.active, card.m_coinLabel.text]).toEqual([false, false, '1万']);

  await tap('送VIP卡');
  await read('银卡');
  card.onClickGive(1301);
  await read('赠送已成功，对方可以在邮箱中查看领取！');
  card.onClickGive(1301);
  await read('赠送失败！');
  await tap('赠送记录');
  await read(`送给 老船长 (ID:${gameID})`);

  // A hall may list game ids instead, and other friends never belong on this card.
  const { giveHistory } = HallGoodsInfo;
  // Both ends change to game ids, so the card has to match by `gameID`.
  const inGameIds = giveHistory.map((gift) => ({ ...gift, userId: player.gameId, targetUserId: gameID }));
  // The giver is still the player, but the receiver is someone else, so no row may remain.
  const toAnother = { ...giveHistory[0]!, targetUserId: userID + 1 };
  for (const [history, rows] of [
    [inGameIds, 1],
    [[toAnother], 0],
  ] as const) {
    HallGoodsInfo.setGiveHistory([...history]);
    expect(card.m_listView.children.filter(({ isValid }) => isValid)).toHaveLength(rows);
  }
  signOut();
});

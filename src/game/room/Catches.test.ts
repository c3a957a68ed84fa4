import { expect, test } from 'vitest';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { FishType } from '~/common/define/targets';
import { showRewardLayer } from '~/common/ui/screens';
import { find } from '../../../test/help/find';
import { OWN_CHAIR, openTable } from '../../../test/help/openTable';
import { stepFor } from '../../../test/help/stepFor';

test('a bomb and its victims are praised as one win, but not those of others', () => {
  const { win, room } = openTable();
  const sweep = (chairID: number) => {
    win(FishType.FISH_DAZHADAN, chairID, { fishScore: 50_000, fishMulti: 50, fishID: 7 });
    const victims = { fishIDList: [], catchSweepFishResultGoodsItem: [] };
    FishInfo.setCatchSweepFishResult({ chairID, sweepID: 7, fishScore: 150_000, fishMulti: 150, ...victims });
    stepFor(0.6);
  };
  sweep(OWN_CHAIR + 1);
  expect(room.bingoAnim.children).toEqual([]);
  sweep(OWN_CHAIR);
  expect([find('+200000'), find('+200倍')]).toEqual([expect.anything(), expect.anything()]);
});

test('goods that the server grants are shown to the player who got them', () => {
  openTable();
  const grant = (userId: number) =>
    GameGoodsInfo.setOffsetGoodsInfo({ tp: 0, userId, goodsInfoList: [], gold: 500, gift: 0, present: 0 });
  grant(OWN_CHAIR + 1);
  expect(showRewardLayer).not.toHaveBeenCalled();
  grant(OWN_CHAIR);
  expect(showRewardLayer).toHaveBeenCalledTimes(1);
});

import { expect, test } from 'vitest';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { showRewardLayer } from '~/common/ui/screens';
import { OWN_CHAIR, openTable } from '../../../test/help/openTable';

test('goods that the server grants are shown to the player who got them', () => {
  openTable();
  const grant = (userId: number) =>
    GameGoodsInfo.setOffsetGoodsInfo({ tp: 0, userId, goodsInfoList: [], gold: 500, gift: 0, present: 0 });
  grant(OWN_CHAIR + 1);
  expect(showRewardLayer).not.toHaveBeenCalled();
  grant(OWN_CHAIR);
  expect(showRewardLayer).toHaveBeenCalledTimes(1);
});

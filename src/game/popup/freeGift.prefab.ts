/*
 * Builds the popup for online gifts with an empty row and a button without words; the layer fills
 * in both as soon as it knows the gift's state.
 */
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { prefab } from '~/common/ui/prefab';
import { button, label, popup, row, wellOf } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { freeGift } from './freeGift';

export default prefab(
  freeGift,
  (self) => {
    self.giftContent = row({ gap: 24 });
    self.button = button('', 'gold', () => self.onClickButton(), { size: 'large', width: 380 });
    return popup(
      { title: '在线礼包', close: () => self.onClickClose() },
      wellOf({}, self.giftContent, label('在战区中停留足够时间即可领取', TEXT.caption)),
      self.button,
    );
  },
  () => {
    // Sample values for the popup: one gift with three kinds of goods, an onlineTime of 300, and a
    // player who stands at 75.
    AccountInfo.freeGiftList = [{ id: 1, onlineTime: 300, rewardStr: '1001:50000|1201:1|1203:2' }];
    RoomInfo.setFreeGift({ nowTime: 0, onlineTime: 75, recvStep: 1 });
  },
);

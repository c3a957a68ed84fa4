import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { prefab } from '~/common/tool/prefab';
import { button, label, node, popup, well } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { onClick } from '~/engine/widgets/button';
import { Label } from '~/engine/widgets/label';
import { freeGift } from './freeGift';

export default prefab(
  freeGift,
  (self) => {
    self.giftContent = node({ y: 24 });
    self.button = button('开始', 'gold', onClick(self, 'onClickButton'), { size: 'large', width: 380, y: -220 });
    self.caption = self.button.node.getChild('label')!.getComponent(Label)!;
    return popup(
      { title: '在线礼包', height: 660, close: onClick(self, 'onClickClose') },
      well(844, 380, { y: 50 }, self.giftContent, label('在战区中停留足够时间即可领取', TEXT.caption, { y: -158 })),
      self.button,
    );
  },
  () => {
    AccountInfo.freeGiftList = [{ id: 1, onlineTime: 300, rewardStr: '1001:50000|1201:1|1203:2' }];
    RoomInfo.setFreeGift({ nowTime: 0, onlineTime: 75, recvStep: 1 });
  },
);

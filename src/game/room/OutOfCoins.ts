import { isLimitGiftOffered } from '~/activities/limitGift/offer';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { HallExternInfo } from '~/common/datamodel/hall/HallExternInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { GOODS_TYPE_GIFT } from '~/common/define/goods';
import { OneByOne, type Turn } from '~/common/ui/OneByOne';
import { isCovered, openPrefab } from '~/common/ui/screens';
import { isReviewed } from '~/config/settings';
import { game } from '~/config/state';
import { coinOffer } from '~/shop/exchange/gameExchange';
import { giftDataManager } from '~/shop/firstCharge/GiftDataManager';
import { limits } from '../seat/multiples';
import { RoomFeature } from './RoomFeature';

/** Offers a player who can't pay for a shot the ways to get coins, one after the other. */
export class OutOfCoins extends RoomFeature {
  private readonly offers = new OneByOne(this);
  private readonly ways: Turn[] = [
    {
      isDue: isLimitGiftOffered,
      open: (room) => openPrefab('limitGiftLayer', room, { before: (popup) => popup.initData(PayInfo.limitGift!) }),
    },
    { isDue: () => giftDataManager.getFirstChargeState(), open: (room) => giftDataManager.openFirstChargePanel(room) },
    {
      isDue: () => coinOffer(GoodsInfoDataCache.getGoodsInfoByID(GOODS_TYPE_GIFT).goodsCount) !== undefined,
      open: (room) => openPrefab('gameExchange', room),
    },
    {
      isDue: () => true,
      open: (room) => openPrefab('shopLayer', room)?.onClickZidan(),
    },
    {
      isDue: () => Boolean(game.isShowJiu) && (this.room.my?.score ?? 0) < limits().min,
      open: (room) => openPrefab('rescueLayer', room),
    },
  ];

  override onLoad() {
    // A player who has just got coins needs no further offer.
    this.bind(PayInfo, 'paid', () => {
      this.offers.end();
      // He may have paid for the limited gift after its popup was closed.
      PayInfo.sendLimitGiftrequest();
    });
    this.bind(HallExternInfo, 'ExchangeGoodsInfo', () => this.offers.end());
  }

  /** Runs for each refused shot, so again and again while the player holds his finger down. */
  offer() {
    if (!isReviewed() && !this.offers.isWaiting && !isCovered()) this.offers.begin(this.ways);
  }
}

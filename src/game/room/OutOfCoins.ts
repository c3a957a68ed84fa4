import { isLimitGiftOffered } from '~/activities/sales';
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

/** Offers a player whose coins pay for no shot any more the ways back to coins, one after the other. */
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
    // Whoever has got coins needs no further offer.
    this.bind(PayInfo, 'paid', () => this.offers.end());
    this.bind(HallExternInfo, 'ExchangeGoodsInfo', () => this.offers.end());
  }

  /** A shot was refused. A finger that is held asks again and again. */
  offer() {
    if (!isReviewed() && !this.offers.isWaiting && !isCovered()) this.offers.begin(this.ways);
  }
}

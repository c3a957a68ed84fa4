import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { EXCHANGE_FOR_COINS, EXCHANGE_FOR_MONEY, type HallExternInfo } from '~/common/datamodel/hall/HallExternInfo';
import { GOODS_TYPE_COIN } from '~/common/define/goods';
import { FormatNumToString, FormotGameNickName } from '~/common/tool/format';
import { timeFtt } from '~/common/tool/time';
import { plain } from '~/engine/widgets/richText';

// The texts of exchanges: those of all players, and the player's own

export interface Notice {
  userName: string;
  /** In yuan. */
  goodsDesc: number;
}

/** The text of an exchange, in colours. The name comes from another player, so it is shown as plain text. */
export const noticeText = ({ userName, goodsDesc }: Notice) =>
  userName && goodsDesc
    ? `<color=#ffff96>${plain(FormotGameNickName(userName, 6))}</color>兑换了<color=#7bf05a>${goodsDesc}元红包</color>`
    : '';

type Exchange = (typeof HallExternInfo.ExchangeRecordList)[number];

/** The goods that the player got for his vouchers, with their picture and the date. */
export function recordTexts({ goodType, num, opTime }: Exchange) {
  const date = timeFtt('yyyy年MM月dd日hh:mm:ss', new Date(opTime * 1000));
  if (goodType === EXCHANGE_FOR_MONEY)
    return { icon: 'hall/common/icon_hongbao', content: `${FormatNumToString(num / 100)}元红包`, date };
  // Some servers name the kind of the offer instead of the goods.
  const goodsID = goodType === EXCHANGE_FOR_COINS ? GOODS_TYPE_COIN : goodType;
  const { goodsIcon, goodsName } = GoodsInfoDataCache.getGoodsInfoByID(goodsID);
  return { icon: `hall/goods/${goodsIcon}`, content: `${FormatNumToString(num)}个${goodsName}`, date };
}

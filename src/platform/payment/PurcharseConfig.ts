import { ch_Review } from '~/common/define/payChannels';
import { session } from '~/config/state';

/** A pack whose price and text the client knows by itself. */
interface ChargePackage {
  /** The server's id of the pack. */
  productType: number;
  /** In yuan. */
  productPrice: number;
  /** Its id in an app store. */
  productID: string;
  productDes: string;
}

/** The position in this list is the pack's number, by which popups name it. */
const table = (appId: number): [type: number, price?: number, id?: string, text?: string][] => [
  [0],
  [73, 6, 'hall_16', '首充礼包'],
  [10001, 10, `${appId}_mall_12`, '200万金币绿钻1天'],
  [10002, 50, `${appId}_mall_50`, '1000万金币蓝钻2天'],
  [10003, 100, `${appId}_mall_98`, '2000万金币紫钻2天'],
  [10004, 300, `${appId}_mall_298`, '5000万金币黄钻2天'],
  [10004, 500, `${appId}_mall_488`, '1亿金币皇冠2天'],
  [8, 25, 'hall_25', '超值礼包'],
  [22, 12, 'hall_012', '120钻石'],
  [23, 50, 'hall_0050', '600钻石'],
  [24, 98, 'hall_098', '1300钻石'],
  [25, 298, 'hall_0298', '3500钻石'],
  [26, 488, 'hall_0488', '6000钻石'],
  [21, 30, 'hall_30', '月卡礼包'],
  [69, 100, 'hall_1298', '140万金币'],
  [72, 1, '一元礼包空值', '1元礼包'],
  [48, 1000, '1000元金币礼包', '1000万金币'],
  [53, 100, '100元双倍礼包', '100元双倍礼包'],
  [54, 500, '500元双倍礼包', '500元双倍礼包'],
  [74, 100, '豪华礼包', '豪华礼包'],
  [75, 500, '至尊礼包', '至尊礼包'],
  [57, 500, '500元冰炮台礼包', '500元冰炮台礼包'],
  [58, 500, '500元火炮台礼包', '500元火炮台礼包'],
  [76, 30, '尊贵周卡礼包', '尊贵周卡礼包'],
  [115],
  [116],
  [117],
];

/** The packs at fixed prices, for each payment channel that has a list of its own; all others share the first. */
export const PurcharseConfig = {
  package: {} as Record<number, ChargePackage[]>,

  init() {
    this.package[ch_Review] = table(session.APP_ID).map(
      ([productType, productPrice = 0, productID = '', productDes = '']) => ({
        productType,
        productPrice,
        productID,
        productDes,
      }),
    );
  },

  getPackage(channel: number): ChargePackage[] {
    return this.package[channel] ?? this.package[ch_Review] ?? [];
  },
};

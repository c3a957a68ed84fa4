/** A purchase for real money, and the channel that takes the payment. */
export interface ChargeArgs {
  /** One of the channels below; a chosen one may be text. */
  channel: number | string;
  /** The order item's id. */
  packageID: number;
  /** In yuan. */
  productPrice: number;
  productDes: string;
}

export const ch_Review = 0;
export const ch_Wechat = 1;
export const ch_Alipay = 2;
export const ch_UnionPay = 3;
export const ch_JD = 4;
export const ch_Other = 5;
export const ch_Apple = 6;
export const ch_JCard = 7;
export const ch_DXCard = 8;
export const ch_YJ = 9;
export const ch_YI = 10;

// Ids of the goods that the code has to know

/** Coins: `gold` or `score` in messages. */
export const GOODS_TYPE_COIN = 1001;
/** Diamonds: `gift` in messages. */
export const GOODS_TYPE_GEM = 1002;
/** Red-envelope vouchers: `present` in messages, not `gift`. */
export const GOODS_TYPE_GIFT = 1003;
/** Cannons that are lent for a time: silver, gold, platinum, ice and fire. */
export const LENT_CANNONS = [1021, 1022, 1023, 1024, 1025];
export const GOODS_TYPE_MONEY = 1100;
export const GOODS_TYPE_DANTOU_1 = 1110;
export const GOODS_TYPE_DANTOU_2 = 1111;
export const GOODS_TYPE_DANTOU_3 = 1112;
export const GOODS_TYPE_DANTOU_4 = 1113;
export const GOODS_TYPE_STRONG = 1121;
export const GOODS_TYPE_WILD = 1201;
export const GOODS_TYPE_LOCK = 1202;
export const GOODS_TYPE_SCATTER = 1203;
export const GOODS_TYPE_AUTO = 1211;
/** In reward lists only: a skin. */
export const GOODS_TYPE_SKIN = 6666;
/** The word cards of the festival, in the order of its greeting 中秋国庆双节快乐. */
export const WORD_CARDS = [31, 32, 33, 34, 35, 36, 37, 38];
/** In reward lists only: a number of random word cards, and a number of days with a skin. */
export const GOODS_TYPE_ANY_WORD = 999;
export const GOODS_TYPE_SKIN_DAYS = 998;
/** In the goods of a shot: how far beside its plane it started. */
export const GOODS_SHOT_OFFSET = 5555;
/** In the goods of a shot: asks for the whole list of the player's goods. */
export const GOODS_REQUEST = 65535;

/** The hall offers rescue coins to players who have no more coins than this. */
export const RESCUE_COIN_MAX = 20000;

export interface GoodsCount {
  goodsID: number;
  goodsCount: number;
}

/** Adds up the counts of equal goods, by id. */
export function totals<Id>(goods: { goodsID: Id; goodsCount: number | string }[]): Map<Id, number> {
  const counts = new Map<Id, number>();
  for (const { goodsID, goodsCount } of goods) counts.set(goodsID, (counts.get(goodsID) ?? 0) + Number(goodsCount));
  return counts;
}

/** The coins, diamonds and vouchers of a message as a list of goods. Counts of 0 are left out. */
export function currencies({ gold = 0, gift = 0, present = 0 }): GoodsCount[] {
  const all = [
    { goodsID: GOODS_TYPE_COIN, goodsCount: gold },
    { goodsID: GOODS_TYPE_GEM, goodsCount: gift },
    { goodsID: GOODS_TYPE_GIFT, goodsCount: present },
  ];
  return all.filter(({ goodsCount }) => goodsCount !== 0);
}

/**
 * The goods in a text such as "1001:500|1202:3", in its order; `OnceGoldSplit` sorts them. Counts may contain percent
 * escapes.
 */
export function goodsList(text: string | undefined): GoodsCount[] {
  const pieces = (text ?? '').split('|').filter((piece) => Number.parseInt(piece, 10));
  return pieces.map((piece) => {
    const [id, count] = piece.split(':');
    return { goodsID: Number(id), goodsCount: Number(unescape(count ?? '')) || 0 };
  });
}

/*
 * Answers the requests about a player's goods: listing, opening, composing, giving and exchanging
 * them. Changes go through trade as one list, with negative counts for what is paid and positive
 * counts for what is gained, and a falsy result becomes an error code. Giving takes the goods from
 * the sender, mails them to the other player and records the gift for both. On entering the hall
 * the player is sent his balances.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { goodsList } from '~/common/define/goods';
import type { Sent } from '~/common/net/ProtoBuilder';
import { hallAnswers, push } from '../core/answers';
import { CURRENCIES, goodsItem, inventory, trade } from '../core/goods';
import { GEMS, type Player, partOf, VOUCHERS, world } from '../core/players';
import { seconds } from '../core/time';
import { sendMail } from './mail';

const PACK = '1001:20000|1201:2';
const GREAT_PACK = '1001:100000|1201:5|1203:5';

/** The contents of goods that can be opened, as their descriptions say. */
export const CONTENTS: Record<number, string> = {
  ...Object.fromEntries([1206, 1216, 1226, 1233, 1246, 1256, 1268, 1287, 1293].map((id) => [id, PACK])),
  ...Object.fromEntries([1207, 1217, 1227, 1234, 1247, 1257, 1269, 1288, 1294].map((id) => [id, GREAT_PACK])),
  1258: '1001:1000',
  1259: '1001:2000',
  1260: '1001:5000',
  1261: '1001:10000',
  1262: '1001:20000',
  1263: '1001:50000',
  1266: '1001:100000',
  1267: '1001:200000',
  1271: '1001:1000',
  1272: '1001:5000',
  1273: '1001:10000',
  1274: '1001:50000',
  1275: '1001:100000',
  1276: '1001:500000',
  1301: '1001:50000',
  1302: '1001:200000',
  1303: '1001:1000000',
};

/** The goods that each of these is made from. */
const RECIPES: Record<number, string> = { 1030: '1029:10', 1028: '1030:5', 1027: '1030:5' };

/** The value of warheads and jade, by which they can be exchanged for each other. */
const WORTH: Record<number, number> = { 1110: 1, 1111: 2, 1112: 10, 1113: 50, 1131: 1, 1132: 5, 1133: 20, 1134: 100 };

const taken = (goodsID: number, count: number) => ({ goodsID, goodsCount: -count });

/** Replaces goods by their contents, and returns the answer's fields. */
export function useGoods(player: Player, itemId: number) {
  // An id without an entry in CONTENTS has to end up as an empty list here, so that it is answered
  // with code 1 before anything is traded.
  const contents = goodsList(CONTENTS[itemId]);
  if (!contents.length) return { code: 1, msg: '该物品请在游戏中使用' };
  // Price and contents go into the same call: opening 1206 asks for -1 of 1206, +20000 of 1001 and
  // +2 of 1201.
  if (!trade(player, [taken(itemId, 1), ...contents])) return { code: 2, msg: '物品数量不足' };
  return { code: 0, itemList: contents.map((item) => ({ ...item, useTime: 0 })) };
}

/** The gifts that a player has sent and received. */
const gifts = partOf('gifts', () => ({
  list: [] as Sent<'loginServer.extern.s2c.BackQueryGiveHistory.Item'>[],
}));

/** Gives goods to another player by mail. Returns a result code, for which the client has texts. */
function giveTo(player: Player, target: Player | undefined, itemId: number, itemNum: number): number {
  if (!target) return 3;
  if (target === player) return 4;
  // The order matters: trade takes the goods, so it comes last, after the checks. Without the
  // lower limit a count of -5 would become +5 in taken and give the sender goods.
  if (CURRENCIES.includes(itemId) || itemNum < 1 || !trade(player, [taken(itemId, itemNum)])) return 1;
  // The goods have already left the sender at this point. The last argument names them as id and
  // count, such as 1201:3.
  sendMail(target, '收到礼物', `${player.nickName}送给您一份礼物，请查收。`, `${itemId}:${itemNum}`);
  const gift = {
    userId: player.userId,
    nickname: player.nickName,
    opTime: seconds(),
    targetUserId: target.userId,
    targetNickname: target.nickName,
    itemId,
    itemNum,
  };
  for (const side of [player, target]) gifts(side).list.push(gift);
  return 0;
}

/**
 * The position of each text is the result code, so the order must match the numbers that giveTo
 * returns.
 */
const GIVE_RESULTS = [
  '',
  '赠送失败！',
  '需要蓝钻以上等级才可以赠送!',
  '被赠送用户ID不存在！',
  '物品不可以赠送给自己！',
];

/** Sends the balances at the login. */
const pushBalances = (player: Player) =>
  push(player, CMD_HALL.USER_SCORE, {
    gold: player.coins,
    gift: player.count(GEMS),
    present: player.count(VOUCHERS),
  });

export default hallAnswers(
  {
    [CMD_HALL.HALL_GOODS_LIST_INFO]: (player) => ({ Item: inventory(player) }),

    [CMD_HALL.HALL_GOODS_INFO]: (player, { goodsID }) => goodsItem(player, goodsID),

    [CMD_HALL.HALL_USE_GOODS]: (player, { itemId }) => useGoods(player, itemId),

    [CMD_HALL.HALL_COMPOSE_GOODS]: (player, { itemId }) => {
      const parts = goodsList(RECIPES[itemId]).map(({ goodsID, goodsCount }) => taken(goodsID, goodsCount));
      // An id without a recipe must be refused before the trade, which would otherwise hold no
      // price and just add the item. Composing 1028 asks for -5 of 1030 and +1 of 1028.
      if (!parts.length || !trade(player, [...parts, { goodsID: itemId, goodsCount: 1 }]))
        return { code: 1, msg: '合成材料不足', itemId, tp: 2 };
      return { code: 0, itemId, tp: 1 };
    },

    [CMD_HALL.HALL_GIVE_GOODS]: (player, { targetUserId, itemId, itemNum }) => {
      const code = giveTo(player, world.byGameId(targetUserId), itemId, itemNum);
      return { code, msg: GIVE_RESULTS[code] };
    },

    [CMD_HALL.HALL_GIVE_HISTORY]: (player) => gifts(player),

    [CMD_HALL.HALL_QUERY_USER_INFO]: (_, { userId, gameId }) => {
      // The gameId is used only if userId is 0 or missing. An unknown userId does not fall back to
      // it.
      const known = userId ? world.players.get(userId) : world.byGameId(gameId);
      if (!known) return { code: 1, msg: '该玩家不存在' };
      return {
        code: 0,
        userId: known.userId,
        gameId: known.gameId,
        nickname: known.nickName,
        faceId: known.faceID,
        vip: known.memberOrder,
      };
    },

    [CMD_HALL.Hall_YUSHI_AND_DANTOU_EXCHANGE]: (player, { itemId, itemNum, targetItemId }) => {
      // Ten of 1111 are worth 20, which makes 2 of 1112. An unknown source gives 0, and an unknown
      // target divides by 0 and gives Infinity or NaN; the next line refuses all of these.
      const count = (itemNum * (WORTH[itemId] ?? 0)) / (WORTH[targetItemId] ?? 0);
      // Nothing is rounded: 3 of 1111 would make 0.6 of 1112 and are refused. The lower limit also
      // stops a negative itemNum, which would turn the price into a gain.
      const isWhole = Number.isInteger(count) && count > 0;
      if (!isWhole || !trade(player, [taken(itemId, itemNum), { goodsID: targetItemId, goodsCount: count }]))
        return { code: 1, msg: '兑换失败' };
      return { code: 0, items: `${targetItemId}:${count}` };
    },
  },
  { enter: pushBalances },
);

/*
 * Shows the VIP levels with their privileges, gives the reward of a level and sells its daily
 * pack. The player's level, `memberOrder`, decides what he may claim or buy. A level is also the
 * index into `VIP_LEVELS` and `REWARDS`, whereas `PACKS` leaves out level 0 and so lies one place
 * lower.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { hallAnswers } from '../core/answers';
import { claim, isTaken, refusal } from '../core/claims';
import { VIP_SKIN } from '../core/skins';
import { startOfDay } from '../core/time';
import { type Pack, paid, sell, timesBought, VIP_LEVELS } from './payments';

/** The rewards of the levels, from 0 on: coins, diamonds, berserk and scatter cards. */
const REWARDS = [
  '',
  '1001:50000|1002:10|1201:2|1203:2',
  '1001:100000|1002:20|1201:5|1203:2',
  '1001:200000|1002:50|1201:10|1203:5',
  '1001:400000|1002:80|1201:12|1203:8',
  '1001:800000|1002:120|1201:15|1203:12',
  '1001:1500000|1002:200|1201:20|1203:20',
  '1001:3000000|1002:300|1201:30|1203:30',
  '1001:6000000|1002:500|1201:50|1203:50',
  '1001:10000000|1002:1000|1201:80|1203:80',
];

/** The pack of each level, sold once a day; level 0 has none. */
const PACKS: Pack[] = VIP_LEVELS.slice(1).map((_, index) => ({
  id: 201 + index,
  name: `VIP${index + 1}特权礼包`,
  price: 6 * (index + 1),
  gold: 800_000 * (index + 1),
  gift: 10 * (index + 1),
  itemList: `1201:${index + 1}|1202:${index + 1}`,
}));
sell(PACKS, {
  // The pack at index 2 belongs to level 3, so `>` lets players from level 3 on buy it. The result
  // is then 1 before today's purchase and 0 after it. `indexOf` compares objects, so `sell` has to
  // hand back the very pack from this list: a copy would give -1, which even level 0 exceeds.
  left: (player, pack) =>
    player.memberOrder > PACKS.indexOf(pack) ? 1 - timesBought(player, pack.id, startOfDay()) : 0,
});

/** The new privileges of a level come before those of the lower ones. */
const describe = (level: number) =>
  [
    `每日签到奖励+${level * 10}%`,
    `每日可购买VIP${level}特权礼包`,
    ...(level >= 2 ? ['可进入贵宾战区'] : []),
    '专属VIP标识',
  ].join('|');

export default hallAnswers({
  [CMD_HALL.VIP_PRIVILEGEN_INFO_LIST]: (player) => ({
    currentCumulativeRechargeAmount: paid(player),
    vipPrivilegeInfo: VIP_LEVELS.map((amount, vipLevel) => {
      // Level 0 reads index -1 and gets `undefined`, which the defaults below turn into an answer
      // without a pack.
      const pack = PACKS[vipLevel - 1];
      return {
        vipLevel,
        vipDesc: describe(vipLevel),
        vipCumulativeRechargeAmount: amount,
        skinID: vipLevel === VIP_SKIN.level ? VIP_SKIN.id : 0,
        skinName: vipLevel === VIP_SKIN.level ? VIP_SKIN.name : '',
        rewardStr: REWARDS[vipLevel],
        payID: pack?.id ?? 0,
        payPrice: pack?.price ?? 0,
        payGold: pack?.gold ?? 0,
        payGift: pack?.gift ?? 0,
        payRewardStr: pack?.itemList ?? 'nil',
        rewardState: isTaken(player, `vip ${vipLevel}`),
        payState: pack !== undefined && timesBought(player, pack.id, startOfDay()) === 0,
      };
    }),
  }),

  [CMD_HALL.VIP_PRIVILEGE_REWARD]: (player, { vipLevel }) => {
    const items = REWARDS[vipLevel];
    // A level beyond the list has no entry and is refused at once. Otherwise `claim` gets the test
    // of the level as its condition; being `>=`, it lets a player of level 5 still claim the
    // rewards of lower levels.
    return items ? claim(player, `vip ${vipLevel}`, items, player.memberOrder >= vipLevel) : refusal('没有奖励可领取');
  },
});

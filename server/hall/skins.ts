/*
 * Lists the skins with what the player has of each, and lets him put one on. A fixed catalogue is
 * joined on each request with the time that `skinTime` reports. A time of 0 means that he doesn't
 * have the skin; other values unlock it, including the -1 of a skin owned for good.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { hallAnswers } from '../core/answers';
import { isCelebrated } from '../core/festivals';
import { skinTime, VIP_SKIN, wornSkin } from '../core/skins';

const [BY_DEFAULT, BY_VIP, BY_ACTIVITY] = [0, 1, 2];

/** A skin with a `festival` counts as new during it, until the player has it. */
const SKINS = [
  { id: 1, name: '蓝色先锋', getType: BY_DEFAULT, skinProperty: '标准火力', skinIntroduce: '每位机长的第一架战机' },
  {
    id: VIP_SKIN.id,
    name: VIP_SKIN.name,
    getType: BY_VIP,
    vip: VIP_SKIN.level,
    skinProperty: '贵族专属外观',
    skinIntroduce: '翠色机翼划破长空',
  },
  { id: 3, name: '紫金王座', getType: BY_ACTIVITY, skinProperty: '活动限定外观', skinIntroduce: '往期活动的纪念战机' },
  {
    id: 4,
    name: '凤求凰',
    getType: BY_ACTIVITY,
    skinProperty: '可召唤火凤凰助战',
    skinIntroduce: '浴火重生的神鸟，双翼化作漫天烈焰',
  },
  {
    id: 5,
    name: '玉兔传说',
    getType: BY_ACTIVITY,
    festival: 'doubleFestival' as const,
    skinProperty: '可召唤两架僚机助战',
    skinIntroduce: '月光下的守护者，从不独自出航',
  },
];

export default hallAnswers({
  [CMD_HALL.SKIN_INFO]: (player) => {
    const worn = wornSkin(player);
    const list = SKINS.map((skin) => {
      const skinTimeLeft = skinTime(player, skin.id);
      const isUnlock = Number(skinTimeLeft !== 0);
      // A lent skin is unlocked as well, so it isn't marked as new while its time runs.
      const isNew = Number(!isUnlock && skin.festival !== undefined && isCelebrated(player, skin.festival));
      return { ...skin, skinTimeLeft, isUnlock, isNew, isUseSkin: Number(skin.id === worn) };
    });
    return { list };
  },

  [CMD_HALL.USE_SKIN]: (player, { id }) => {
    // Only a time of 0 is refused, so a lent skin can be worn like an owned one.
    if (skinTime(player, id) === 0) return { code: 1, msg: '尚未拥有该皮肤' };
    player.skinID = id;
    return { code: 0 };
  },
});

import { AudioManager } from '~/common/audio/AudioManager';
import { FishType, getLocalType, isGiant, isSmall, isSpecial, isWeaponKind, TARGETS } from '~/common/define/targets';
import { vibrate } from '~/common/native/device';
import { pick } from '~/common/tool/random';
import { setWords, showPicture } from '~/common/widget/motion';
import { clamp } from '~/engine/clamp';
import { clock } from '~/engine/clock';
import { Node } from '~/engine/node';
import { view } from '~/engine/view';
import { Skeleton } from '~/engine/widgets/skeleton';
import { BING_DONG_EFFECT, createEffect, QUAN_PING_EFFECT } from '../effects/createEffect';
import { playOnce } from '../effects/playOnce';
import { type Reward, showSmallRewardAnim, showToastRewardAnim } from '../effects/RewardToast';
import { winText } from '../effects/winEffects';
import { winNumber } from '../effects/winNumber';
import type { fish } from './fish';
import { isBomb, targetPicture } from './fishTypes';
import type { RoomController } from './RoomController';
import { specialTargets } from './specialTargets';

/** Who destroyed a target, and the coins paid for it. */
interface Kill {
  isOwn: boolean;
  chair: number;
  /** The type in the server's message; `undefined` if a bomb killed it. */
  kind: number | undefined;
  score: number;
}

/** The last types of these sizes. */
const LAST_LITTLE = 9;
const LAST_MIDDLE = 17;
/** The sound of each size, up to a type. Special targets have their own. */
const SIZES: [upTo: number, size: string][] = [
  [LAST_LITTLE, 'little'],
  [LAST_MIDDLE, 'middle'],
  [28, 'big'],
  [TARGETS.length, 'boss'],
];

const LIGHTNING_FREEZE = 3;
/** The length of the lightning's picture. */
const BOLT = 478;

/** The effects and sounds of a destroyed target, besides its explosion. */
export function showDeath(target: fish, room: RoomController, kill: Kill) {
  const { isOwn, kind, score } = kill;
  const isByWeapon = kind !== undefined && isWeaponKind(kind);
  const type = kind === undefined || isByWeapon ? target._fishType : getLocalType(kind);
  if (score > 0) showReward({ bSelf: isOwn, score, fishType: type, pos: target }, room, isByWeapon);
  // A weapon destroys many at once, and has its own sound.
  if (isByWeapon) return;
  if (kind !== undefined) triggerBomb(type, target, room, kill);
  const isHeavy = type >= FishType.FISH_MOGUIYU && type <= TARGETS.length;
  if (AudioManager.getPhoneVibrate() && (isBomb(type) || isHeavy)) clock.after(0.1, () => vibrate(0.5));
  const sound = isSpecial(type) && specialTargets[type].sound;
  const size = SIZES.find(([upTo]) => type <= upTo)?.[1];
  if (sound) AudioManager.playEffect(`audio/${sound}`);
  // Other seats' catches have a distant sound.
  else if (size) AudioManager.playEffect(`audio/${isOwn ? '' : 'far_'}${size}_dead`);
  if (isOwn && score > 0 && size) AudioManager.playEffect(`audio/win_${size}`);
}

/** The effects of bombs when they are shot. If another bomb killed them, they have none. */
function triggerBomb(type: number, target: fish, room: RoomController, kill: Kill) {
  if (type === FishType.FISH_ZHADAN) strikeSmallOnes(target, room, kill);
  if (type === FishType.FISH_FROZEN) target.addChild(createEffect(BING_DONG_EFFECT), 2);
  if (type === FishType.FISH_DAZHADAN) target.addChild(createEffect(QUAN_PING_EFFECT), 2);
}

/** Shows the coins won: larger for more coins, but always a small silver number for other seats. */
function showReward(reward: Reward, room: RoomController, isByWeapon: boolean) {
  const { bSelf, score, fishType: type, pos } = reward;
  if (!bSelf) {
    room.effectAnim.addChild(winText(`+${score}`, 0.5, false).setPosition(pos.x, pos.y));
    return;
  }
  // Weapons destroy many at once, so small numbers are used, which cover less.
  if (type <= LAST_LITTLE || isByWeapon) return showSmallRewardAnim(reward, room.effectAnim);
  if (type > FishType.FISH_NANGUAXIAO) return;
  if (type <= LAST_MIDDLE) showToastRewardAnim(reward, room.effectAnim2);
  else if (isGiant(type)) room.banners.show(() => room.bingoAnim.addChild(praise(reward)), PRAISE_TIME);
  else room.bingoAnim.addChild(praise(reward));
  room.screenShake();
}

const LOWEST_PRAISE = 150;
const PRAISE = ['facaile', 'shuangwaiwai', 'taibangle', 'zhuandale'];
/** Seconds. Later it would no longer be clear which target it was for. */
const PRAISE_TIME = 2;
/** Praise for a large target: its picture, a word and the coins. */
function praise({ bSelf, score, fishType: type, pos }: Reward): Node {
  const panel = playOnce('effs/eff_plane_bingo/eff_plane_bingo', pick(PRAISE));
  const skeleton = panel.getComponent(Skeleton)!;
  showPicture(skeleton.part('plane'), targetPicture(type));
  setWords(skeleton.part('score'), score, winNumber(56, bSelf));
  const inside = (value: number, limit: number) => clamp(value, -limit, limit);
  return isGiant(type)
    ? panel.setPosition(0, 210)
    : // Above the usual place of the own plane.
      panel.setPosition(inside(pos.x, view.width / 2 - 400), clamp(pos.y, LOWEST_PRAISE, view.height / 2 - 300));
}

/** The small bomb's lightning hits and freezes all visible small targets. The client that owns it reports them. */
function strikeSmallOnes(bomb: fish, room: RoomController, { isOwn, chair }: Kill) {
  const struck = room.fishData.filter((one) => isSmall(one._fishType) && one.isFishValid() && !one._isFrozen);
  if (!struck.length) return;
  const spot = (scale: number) => {
    const node = playOnce('fishing/effect/shandian_dianji', 'eff_dianji');
    node.scale = scale;
    return node;
  };
  for (const one of struck) {
    one.frozen(LIGHTNING_FREEZE);
    one.addChild(spot(0.5), 2);
    const to = bomb.toLocal(one.getFishPos());
    const flash = bomb.addChild(new Node('lightning'), -2);
    flash.scaleX = Math.hypot(to.x, to.y) / BOLT;
    flash.angle = (Math.atan2(to.y, to.x) * 180) / Math.PI;
    const bolt = flash.addChild(playOnce('fishing/effect/shandian', 'eff_shandian'));
    bolt.setPosition(BOLT / 2, 0).scaleY = 0.5;
  }
  bomb.addChild(spot(1), 2);
  if (isOwn || room.players[chair]?.userInfo.isRobot)
    room.onCatchSmallBomFish(
      bomb,
      struck.map(({ _fishID }) => _fishID),
      chair,
    );
}

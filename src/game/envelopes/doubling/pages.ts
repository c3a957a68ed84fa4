/*
 * Builds the pages as node trees and connects them to their components. potPage and resultLayer
 * create the component first, fill its labels and scenes while they build the tree, and return the
 * component, so that the caller reaches its methods as well as its node. The pot page, the VIP
 * page and the scenes of the results start hidden. Opening and closing them switches `active`, so
 * the same nodes can be shown again and again.
 */
import { openPrefab } from '~/common/ui/screens';
import {
  button,
  card,
  column,
  dim,
  drawing,
  head,
  label,
  node,
  on,
  picture,
  popup,
  row,
  rules,
  sprite,
  wellOf,
} from '~/common/widget/kit';
import { box, money, onEnamel, TEXT } from '~/common/widget/look';
import { rays } from '~/common/widget/rays';
import { view } from '~/engine/view';
import { Skeleton } from '~/engine/widgets/skeleton';
import { writeSlip } from '../openedEnvelope';
import { HongBaoFanBeiPotLayer } from './HongBaoFanBeiPotLayer';
import { HongBaoFanBeiRewardLayer } from './HongBaoFanBeiRewardLayer';

// The pages that open above the doubling game.

export const ART = 'effs/eff_hb_double/eff_hb_double';

/** A red banner with the pot, which is taller than the banner. */
export const potSky = (width: number, height: number, ...texts: Parameters<typeof column>[1][]) =>
  node(
    { width, height },
    sprite('hall/banner/red', { width, height }, { stretch: true }),
    sprite(`${ART}/pot`, { x: width / 2 - 150, y: 44, scale: 0.88 }),
    column({ gap: 4, width: width - 330, align: 'start', x: -125 }, ...texts),
  );

/**
 * The limit of 8 in the fifth rule is also MOST_TIMES in HongBaoFanBeiLayer, so the two must
 * change together. At that limit 80 vouchers have become 80 × 256 = 20480.
 */
export const helpPage = () =>
  rules(
    '1、VIP1及以上用户可参与',
    '2、猜中钻石宝箱红包翻倍，猜中空宝箱红包券清零并投入奖池',
    '3、成功翻倍5次及以上可瓜分奖池内金额',
    '4、翻倍成功次数越多，瓜分的奖池金额越多',
    '5、红包券最多可翻倍8次',
    '6、初始翻倍金额为200红包券及以下的用户不参与瓜分奖池',
  );

export function potPage(): HongBaoFanBeiPotLayer {
  const self = new HongBaoFanBeiPotLayer();
  const face = head('hall/head/head0', 160);
  self.potLabel = label('0', { ...money(100), fit: 450 });
  self.luckyHeadSprite = face.picture;
  self.luckyNameLabel = label('', { ...onEnamel(42, 'gold'), fit: 460 });
  self.luckyGoldLabel = label('0', { ...money(64), fit: 380 });
  // `close` refers to `page` within its own initializer. That works because it runs on a tap, when
  // `page` has long been assigned.
  const page = popup(
    { title: '奖池', close: () => Object.assign(page, { active: false }) },
    potSky(844, 250, label('当前奖池', TEXT.line), self.potLabel),
    label('所有玩家投入的部分金额将投入奖池', { ...TEXT.line, color: 0xfff3b0 }),
    card(
      844,
      290,
      'gold',
      {},
      label('幸 运 玩 家', onEnamel(42, 'gold'), { y: 102 }),
      row(
        { gap: 40, y: -34, width: 760, pack: 'start' },
        face,
        column(
          { gap: 8, align: 'start' },
          self.luckyNameLabel,
          row({ gap: 12 }, picture('hall/goods/1003', 72), self.luckyGoldLabel),
        ),
      ),
    ),
    wellOf(
      { align: 'start', gap: 24 },
      label('连续翻倍成功5次及以上即可瓜分奖池部分奖金。', TEXT.rule),
      label('连续翻倍成功次数越多，翻倍奖金越多。', TEXT.rule),
      label('初始翻倍奖金2元及以下用户不参与瓜分奖池。', TEXT.rule),
    ),
  );
  page.active = false;
  return page.addComponent(self);
}

/** Says that the game needs VIP. Its only button opens the shop. */
export function vipPage() {
  // Hides the page instead of destroying it: the game keeps this node as vipTipNode and activates
  // it again at the next tap on a chest without VIP.
  const goOn = () => {
    page.active = false;
    openPrefab('shopLayer');
  };
  const page = popup(
    { title: '提升VIP等级' },
    node({ width: 600, height: 330 }, rays(330), sprite('hall/hero/vip', { scale: 1.05 })),
    label('提升VIP等级可进行红包升级', { ...TEXT.line, size: 42 }),
    label('更能参与高额奖池', { ...TEXT.line, size: 42, color: 0xffe27a }),
    button('升级至VIP1即可解锁', 'gold', goOn, { size: 'huge', width: 570, name: 'close' }),
  );
  return Object.assign(page, { active: false });
}

/** The results of the guesses. The first two scenes cover the chests, the others the whole screen. */
export function resultLayer(chests: { y: number; width: number; height: number }): HongBaoFanBeiRewardLayer {
  const self = new HongBaoFanBeiRewardLayer();
  const { width, height } = chests;
  const playing = (name: string) => on(new Skeleton(`${ART}/${name}`));
  const [won, lost, pot, settled] = [playing('win'), playing('lose'), playing('pot'), playing('settled')];
  self.potRewardLabel = label('', { ...money(110), fit: 520 });
  // The amounts are written into the `envelope` part of each skeleton, so showReward and
  // showRewardPopup can set them before the clip starts.
  self.winLabel = writeSlip(won.part('envelope')!);
  self.rewardLabel = writeSlip(settled.part('envelope')!);
  // Every scene starts inactive, because HongBaoFanBeiRewardLayer.play activates the one it needs
  // and hides the other three. `clip` is played once, and its end leads to the next step.
  self.winSp = { skeleton: won, node: node({ ...chests, active: false }, won), clip: 'win', sound: 'audio/shuang' };
  // A translucent panel of the same size as the chests. It comes before the skeleton in the node
  // below, so it darkens the chests but not the animation.
  const night = drawing(width, height, [box(width, height, 28, { fill: '#0B1040b0' })]);
  self.lostSp = {
    skeleton: lost,
    node: node({ ...chests, active: false }, night, lost),
    clip: 'lose',
    sound: 'audio/monkey_king _failed',
  };
  // The board with the amount stands beside the enlarged skeleton, not inside it, so the scale of
  // 1.4 doesn't apply to the text.
  self.potReward = {
    skeleton: pot,
    node: node(
      { active: false },
      dim(),
      node({ scale: 1.4 }, pot),
      node({ y: -300 }, sprite('effs/jiesuan/board', { scale: 1.2 }), self.potRewardLabel),
    ),
    clip: 'get_rewardpool_red',
    sound: 'audio/win_big',
  };
  self.settled = {
    skeleton: settled,
    node: node({ active: false }, dim(), settled),
    clip: 'hongbao_jiesuan',
    sound: 'audio/reward',
  };
  const scenes = [self.winSp, self.lostSp, self.potReward, self.settled].map((scene) => scene.node);
  return on(self, { width: view.width, height: view.height }, ...scenes);
}

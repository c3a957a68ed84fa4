import { prefab } from '~/common/tool/prefab';
import { node } from '~/common/widget/kit';
import { view } from '~/engine/view';
import { skillArea } from './fire/skillArea';
import { gameLayer } from './gameLayer';
import { exchangeHint, moveTip, offers, topLeft, upgradePanel } from './room/menuArea';

const { width, height } = view;
/** Counts from the middle of the screen. */
const layer = (name: string) => node({ name, width, height });
/** Counts from the bottom left of the screen. */
const corner = (name: string) => node({ name, x: -width / 2, y: -height / 2, width, height, anchorX: 0, anchorY: 0 });

export default prefab(gameLayer, (self) => {
  self.bgNode = node({ name: 'bgNode', anchorY: 0, y: -height / 2 });
  self.bgNode1 = node({ name: 'bgNode1', anchorY: 0, y: -height / 2 });
  self.bottomLayer = layer('bottomLayer');
  self.touchLayer = layer('touchLayer');
  self.fishLayer = layer('fishLayer');
  self.bulletLayer = corner('bulletLayer');
  self.playerLayer = corner('playerLayer');
  self.coinLayer = corner('coinLayer');
  self.effectAnim = layer('effectAnim');
  self.effectAnim2 = layer('effectAnim2');
  self.bingoAnim = layer('bingoAnim');
  self.wordLayer = corner('wordLayer');
  self.warningNode = layer('warningNode');
  self.superLayer = layer('superLayer');
  // Over the voucher of the own seat's bar.
  self.hongbao_bg = node({ name: 'hongbao_bg', x: 230, y: -916 });
  self.rotateLayer = node(
    { name: 'rotateLayer', width, height },
    self.touchLayer,
    self.fishLayer,
    self.bulletLayer,
    self.playerLayer,
    self.coinLayer,
    self.effectAnim,
    self.effectAnim2,
    self.bingoAnim,
    self.wordLayer,
  );
  return node(
    { width, height },
    self.bgNode,
    self.bgNode1,
    self.bottomLayer,
    self.rotateLayer,
    self.hongbao_bg,
    moveTip(self.moveTip),
    skillArea(self),
    exchangeHint(self.exchangeHint),
    topLeft(self),
    offers(self),
    upgradePanel(self.upgrade),
    self.warningNode,
    self.superLayer,
  );
});

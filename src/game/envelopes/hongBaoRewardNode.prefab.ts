/*
 * Lays out the popup in which one of four red envelopes is opened. The build function stores the
 * nodes and labels that change later in the popup's fields, and the popup's own methods write,
 * show and hide them from then on. The generator at the end takes such a popup through its states
 * with a fixed answer, in the order that the popup needs: shots, click, answer.
 */
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { prefab } from '~/common/ui/prefab';
import {
  button,
  clickable,
  column,
  dim,
  drawing,
  label,
  node,
  on,
  panel,
  row,
  sprite,
  well,
} from '~/common/widget/kit';
import { money, TEXT, tipSteps } from '~/common/widget/look';
import { rays } from '~/common/widget/rays';
import { game } from '~/config/state';
import { by, forever, sequence, sineInOut, to, wait } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { view } from '~/engine/view';
import { Skeleton } from '~/engine/widgets/skeleton';
import { hongBaoRewardNode } from './hongBaoRewardNode';

const WIDTH = 948;
const WELL = { width: 892, height: 1060 };
/**
 * The first place is the upper left one. Its envelope is the one that the countdown picks and the
 * tutorial points at.
 */
const PLACES = [
  [-218, 198],
  [218, 198],
  [-218, -274],
  [218, -274],
] as const;

/** The closed envelopes rock one after the other. */
const ROCKING = [5, -5, 3, 0].map((angle) => to(0.12, { angle }, sineInOut));

function build(self: hongBaoRewardNode): Node {
  self.selectItems = PLACES.map(([x, y], index) => {
    const { node: envelope } = sprite(`fishing/hongbao/closed${index + 1}`, { x, y, scale: 0.96 });
    // The two waits add up to 1.8 seconds for each envelope, so all share a period of 2.28 seconds
    // and keep their offsets. The third one waits 0.6, rocks for 0.48 and waits 1.2.
    envelope.runAction(forever(sequence(wait(0.3 * index), ...ROCKING, wait(1.8 - 0.3 * index))));
    return clickable(envelope, () => self.onClickOpen(envelope));
  });
  self.fingerNode = sprite('fishing/hongbao/hand', { x: -130, y: 90 }).node;
  // The two moves cancel each other out, so the finger doesn't drift away however long it runs.
  self.fingerNode.runAction(
    forever(sequence(by(0.4, { x: -8, y: 11 }, sineInOut), by(0.4, { x: 8, y: -11 }, sineInOut))),
  );
  self.m_showLabel = label('', { ...TEXT.body, color: 0xffd23e });

  self.hongbaoOpenAnimNode = on(new Skeleton('effs/eff_1_10_ani'), { y: -30, scale: 1.5, active: false });
  const card = self.hongbaoOpenAnimNode.part('card')!;
  self.m_Numlabel = label('', { ...money(108), fit: 220 }, { y: 70 });
  card.addChild(self.m_Numlabel.node);
  card.addChild(label('红包券', { size: 40, bold: true, color: 0xa14c06 }, { y: -14 }).node);

  // Comes before the opening envelope among the well's children, so that the light stays behind
  // it.
  self.m_guang = node({ y: -60, active: false }, rays(560));

  self.m_mianbanNode = well(
    WELL.width,
    WELL.height,
    {},
    row({ y: 490, gap: 12 }, label('已开炮', TEXT.body), self.m_showLabel),
    ...self.selectItems,
    self.fingerNode,
    self.m_guang,
    self.hongbaoOpenAnimNode,
  );

  self.autoLabel = label('', TEXT.body);
  self.bgGuideNode2 = drawing(480, 84, tipSteps(480, 84), {}, self.autoLabel).node;
  self.animLabelContent = label('恭喜获得红包券', money(56), { active: false }).node;
  self.hongbaofanbeiNode = button('红包翻倍', 'gold', () => self.onClickHongBaoFanBei(), {
    size: 'large',
    width: 420,
    active: false,
  }).node;
  // The three share one place and take turns: the countdown goes with the click, the
  // congratulation shows during the opening, and the button follows after the reveal if `redNum`
  // is above 1.
  const foot = node(
    { width: WELL.width, height: 112 },
    self.bgGuideNode2,
    self.animLabelContent,
    self.hongbaofanbeiNode,
  );

  self.m_TimeLabel = label('', TEXT.icon);
  const body = panel({ title: '拆红包', width: WIDTH, close: () => self.onClickClose() }, self.m_mianbanNode, foot);
  self.night = dim();
  return node(
    { width: view.width, height: view.height },
    self.night,
    column({ gap: 36 }, body, node({ height: 40 }, self.m_TimeLabel)),
  );
}

export default prefab(hongBaoRewardNode, build, function* (popup) {
  const { PaoCount } = game;
  game.PaoCount = 50;
  popup.init(50, true);
  yield '';
  popup.init(50, false);
  popup.onClickOpen(popup.selectItems[0]!);
  // 88 is also in `nums`, so the reveal takes it out once and leaves 30, 12 and 20 for the other
  // three envelopes.
  FishInfo.setBackDoHongbaoInfo({ code: 0, msg: '', bulletNum: 0, num: 88, redNum: 2, nums: [88, 30, 12, 20] });
  // Not earlier, because the click above compares the 50 shots with `game.PaoCount`.
  game.PaoCount = PaoCount;
  yield 0.9;
  yield 'picked';
  yield 1.9;
  yield 'slip';
  yield 2.6;
  yield 'open';
});

/*
 * Builds the popup of the seven-day sign-in and fills the widget fields that signLayer writes to
 * afterwards. Each day's card is made by one shared function, which takes the differing contents
 * from a callback: six cards share one form, and the seventh has its own. A click on a card passes
 * its index back to the layer, which decides whether it can be claimed. The generator at the end
 * puts two sample states into SignInfo, one with a claimable day and one with the whole week
 * claimed.
 */
import { SignInfo } from '~/common/datamodel/hall/SignInfo';
import { prefab } from '~/common/ui/prefab';
import {
  banner,
  button,
  buttonFace,
  card,
  clickable,
  column,
  grid,
  halo,
  inside,
  label,
  lightOf,
  lit,
  picture,
  popup,
  row,
  sprite,
  strip,
  veil,
  WIDE,
  wellOf,
} from '~/common/widget/kit';
import { money, onEnamel, TEXT } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import { SignDay } from './SignDay';
import { signLayer } from './signLayer';

const WIDTH = inside(WIDE);
const GAP = 18;
const CARD = { width: 292, height: 292 };
/**
 * As wide as three cards and their two gaps, 3 * 292 + 2 * 18 = 912, so the last card lines up
 * with the grid above it.
 */
const LAST = { width: 3 * CARD.width + 2 * GAP, height: 272 };
const NAMES = ['一', '二', '三', '四', '五', '六', '七'];

const nameOf = (index: number, size: number) =>
  label(`第${NAMES[index]}天`, { ...onEnamel(size, 'violet'), lineHeight: 1.1 * size });

/** A day's card with all its states. The whole card is the button. */
function day(self: signLayer, index: number, look: (made: SignDay, claim: Node) => Node): SignDay {
  // The order matters here: the callback sets the icon, the mask takes its position from that
  // icon, and show() needs the icon, the lights and the mask, so it comes last.
  const made = new SignDay();
  const claim = buttonFace('点击领取', 'green', { size: 'small', width: 204, active: false });
  const face = lit(look(made, claim));
  made.signLight = [lightOf(face), claim];
  made.dayMask = veil(face, sprite('hall/common/taken', { x: made.icon.x }));
  face.addChild(made.dayMask);
  face.addComponent(made).show('open');
  // The card stays clickable in every state, because onClickSign itself ignores days that can't be
  // claimed.
  return clickable(made, () => self.onClickSign(index));
}

/**
 * The pictures count from 1, so index 0 shows gold1 and index 5 shows gold6.
 */
const ordinary = (index: number) => (made: SignDay, claim: Node) => {
  made.goldCount = label('', { ...onEnamel(32, 'violet', 0xfff3b0), fit: CARD.width - 50 });
  made.icon = picture(`hall/shop/gold${index + 1}`, 196).node;
  made.smaller = 0.66;
  const amount = strip('violet', CARD.width - 28, 42, {}, made.goldCount);
  const lines = column({ ...CARD, gap: 4, pack: 'center' }, nameOf(index, 32), made.icon, amount, claim);
  return card(CARD.width, CARD.height, 'violet', {}, halo(280, 230), lines);
};

/** The chest of the last day, across the whole width. */
const last = (made: SignDay, claim: Node) => {
  made.goldCount = label('', { ...money(80), fit: 440 });
  made.icon = sprite('hall/chest/gold', { x: -190, scale: 1.55 }).node;
  const { width, height } = LAST;
  const lines = column({ x: 174, width: 460, height, pack: 'center' }, nameOf(6, 44), made.goldCount, claim);
  return card(width, height, 'violet', {}, halo(420, 260, '#ffc62a', { x: -190 }), made.icon, lines);
};

const layout = (self: signLayer) => {
  // The position in this array is the day's index, which showDays and onClickSign both rely on.
  self.days = NAMES.map((_, index) => day(self, index, index < 6 ? ordinary(index) : last));
  self.vipNewsShow = {
    firstLabel: label('升级到', TEXT.line),
    midLabel: label('签到可多领', TEXT.line),
    endLabel: label('金币', money(88)),
  };
  const { firstLabel, midLabel, endLabel } = self.vipNewsShow;
  self.vipLabel = label('', TEXT.line);
  self.plusGold = label('', money(88));
  const advice = (text: string) => label(text, { ...onEnamel(34, 'violet'), fit: 560 }).node;
  self.goShopNode = advice('提升VIP等级，每天签到领更多');
  // Starts hidden, as it shares the row with goShopNode. showBonus swaps the two at the highest
  // level.
  self.highestNode = Object.assign(advice('您已享有最高的签到加成'), { active: false });
  const vip = button('VIP特权', 'blue', () => self.onClickVip(), { size: 'small', width: 206 });
  const ends = { width: WIDTH, pack: 'spread', padding: [18, 0, 20, 0] } as const;
  const hint = row({ gap: 20 }, picture('hall/icon/vip', 92), self.goShopNode, self.highestNode);
  self.tipNode = card(WIDTH, 108, 'violet', {}, row(ends, hint, vip));
  return popup(
    { title: '每日签到', width: WIDE, close: () => self.onClickClose() },
    banner('blue', 'sign-in', row({}, firstLabel, self.vipLabel, midLabel), row({}, self.plusGold, endLabel)),
    wellOf(
      { width: WIDTH, padding: 20, gap: GAP },
      grid({ width: LAST.width, columns: 3, gap: GAP }, ...self.days.slice(0, 6)),
      self.days[6],
    ),
    self.tipNode,
  );
};

export default prefab(signLayer, layout, function* () {
  yield 1;
  const week = { addSign: 50, nextaddSign: 60, list: SignInfo.intoSignInfo.list };
  SignInfo.setIntoSignInfo({ ...week, loginNum: 3, recvState: 0 });
  yield 0.1;
  yield '';
  // With 7 % 7 = 0 and today claimed, showDays falls back to 7 and marks all the cards.
  SignInfo.setIntoSignInfo({ ...week, loginNum: 7, recvState: 1 });
  yield 0.1;
  yield 'claimed';
});

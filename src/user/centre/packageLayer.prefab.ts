/*
 * Builds the player's own page from top to bottom: identity, belongings, a scrolling grid of goods
 * and the account cards. The helpers create the widgets and store those that change in fields of
 * `packageLayer`, so they need `self` and must run before the layer writes its data. Taps go back
 * to the layer's methods. The sample asks the hall for skins and goods instead of setting them
 * itself.
 */
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { GOODS_TYPE_COIN, GOODS_TYPE_GEM, GOODS_TYPE_GIFT } from '~/common/define/goods';
import { goodsCounter } from '~/common/goods/currencyLayer';
import { FormatNumToStringYi } from '~/common/tool/format';
import { prefab } from '~/common/ui/prefab';
import {
  button,
  clickable,
  column,
  currency,
  dotOf,
  grid,
  head,
  inside,
  label,
  node,
  popup,
  row,
  scrollWell,
  sprite,
  WIDE,
} from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { accountCard, accountCards } from '../accountCard';
import { packageLayer } from './packageLayer';

const WIDTH = inside(WIDE);
/**
 * The three counters and the cannon share this width, so their column has straight edges.
 */
const RICHES = 438;
/**
 * Both text rows use the same height, so the name and id lines stay evenly spaced whatever buttons
 * stand beside them.
 */
const LINE = { gap: 18, height: 80 };

/** The player's head, name and id, with buttons to change or copy them, and his VIP badge. */
function identity(self: packageLayer) {
  const face = head('hall/head/head0', 190);
  self.m_userIcon = face.picture;
  self.m_nameLabel = label('', { ...TEXT.line, fit: 230 });
  self.m_IDLabel = label('', TEXT.line);
  self.m_vipIcon = sprite('hall/vipNew/v0', { x: 360, width: 196, height: 196 }, { stretch: true });
  const rename = button('改名', 'blue', () => self.onClickChangeName(), {
    size: 'small',
    width: 130,
    silent: true,
  });
  // Kept for the layer, because this button has to disappear once the nickname has been changed.
  self.changeNickNameNode = rename.node;
  const lines = column(
    { gap: 14, width: 500, align: 'start', x: 18 },
    row(LINE, row({}, label('昵称：', TEXT.line), self.m_nameLabel), rename),
    row(
      LINE,
      row({}, label('ID:', TEXT.line), self.m_IDLabel),
      button('复制', 'blue', () => self.onClickCopy(), { size: 'small', width: 130 }),
    ),
  );
  // The wrapper carries the offset of -350, so the head and its clickable area move together.
  return node(
    { width: WIDTH, height: 250 },
    sprite('hall/banner/blue'),
    node(
      { x: -350 },
      clickable(face, () => self.onClickChangeHead()),
    ),
    lines,
    self.m_vipIcon,
  );
}

/** The player's plane, his coins, diamonds and vouchers, and his cannon. */
function belongings(self: packageLayer) {
  self.SkinNode = sprite('hall/skins/skin_1/skin', { y: 30, scale: 1.2 });
  // With `anchorX` 0 the name starts at x -212, which is 26 inside the hangar's left edge at -238,
  // and grows to the right with its length.
  self.planeName = label('', TEXT.line, { x: -212, y: 136, anchorX: 0 });
  // The order of the children matters: the background comes first, then the stage, then the plane
  // that stands on it.
  const hangar = node(
    { width: 476, height: 350 },
    sprite('hall/skins/hangar', { width: 476, height: 350 }, { stretch: true }),
    sprite('hall/skins/stage', { y: -96, scale: 0.55 }),
    self.SkinNode,
    self.planeName,
    button('更换', 'green', () => self.onClickChangeSkin(), { size: 'small', width: 150, x: 150, y: -122 }),
  );
  // The cannon borrows the look of a currency counter, but its number is written through
  // `m_paoLeave`.
  const cannon = currency('fishing/upgrade/badge', RICHES);
  self.m_paoLeave = cannon.amount;
  cannon.node.addChild(label('炮倍', TEXT.caption, { x: -116 }).node);
  // Coins are written with all their digits through `String`; the other two counters use the
  // formatter.
  return row(
    { width: WIDTH, pack: 'spread' },
    hangar,
    column(
      { gap: 38 },
      goodsCounter(GOODS_TYPE_COIN, RICHES, String),
      goodsCounter(GOODS_TYPE_GEM, RICHES, FormatNumToStringYi),
      goodsCounter(GOODS_TYPE_GIFT, RICHES, FormatNumToStringYi),
      cannon.node,
    ),
  );
}

export default prefab(
  packageLayer,
  (self) => {
    // Made without children, as the goods aren't known while the popup is being built.
    self.m_goodsLayoutNode = grid({ width: WIDTH, columns: 4, gap: 56, rowGap: 8, padding: [48, 18, 48, 4] });
    self.m_bindPhoneNode = accountCard('hall/icon/phone', '绑定手机', 'green', () => self.onClickBindPhone(), '已绑定');
    self.m_shiMingNode = accountCard(
      'hall/new_Hall/anniu_shimingrenzheng',
      '实名认证',
      'green',
      () => self.onClickShiming(),
      '已认证',
    );
    self.bindAndChange = accountCard('hall/icon/account', '绑定账号', 'blue', () => self.onClickBindAccount());
    // `accountCard` gives its button a red dot, which this card goes without. Setting `isDone` to
    // false on it would switch the dot on again.
    dotOf(self.bindAndChange.button).active = false;
    return popup(
      { title: '个人中心', width: WIDE, close: () => self.onClickClose() },
      identity(self),
      belongings(self),
      scrollWell(516, self.m_goodsLayoutNode),
      accountCards(self.m_bindPhoneNode, self.m_shiMingNode, self.bindAndChange),
    );
  },
  function* () {
    // Both requests go out before the first yield, so that their answers can arrive before the
    // last step.
    AccountInfo.sendIntoSkinInfo();
    HallGoodsInfo.sendGoodslistInfoRequest();
    yield 0.3;
    yield '';
  },
);

/*
 * Builds the popup that confirms one exchange, and hands the parts that vary with the offer to the
 * popup's class, whose `init` fills them. The two account cards form one group, and the class
 * reads only the Alipay card to learn which account is chosen. The last function calls `init` with
 * two sample offers, one for money and one for coins.
 */
import { EXCHANGE_FOR_COINS } from '~/common/datamodel/hall/HallExternInfo';
import { GOODS_TYPE_GIFT } from '~/common/define/goods';
import { prefab } from '~/common/ui/prefab';
import {
  banner,
  burst,
  button,
  card,
  cardOf,
  currency,
  drawing,
  headline,
  inside,
  label,
  node,
  paint,
  picture,
  popup,
  row,
  sprite,
  WIDE,
  well,
} from '~/common/widget/kit';
import { box, money, onEnamel, TEXT } from '~/common/widget/look';
import { Toggle } from '~/engine/widgets/toggle';
import { exchangeType } from './exchangeType';
import { offerOf } from './samples';

const WIDTH = inside(WIDE);
const VOUCHERS = `hall/goods/${GOODS_TYPE_GIFT}`;

/** An account to choose; the chosen one is gold. */
class Account extends Toggle {
  /**
   * An accessor that overrides only the setter would hide the inherited getter, so reading
   * `isChecked` would give undefined without this one.
   */
  override get isChecked() {
    return super.isChecked;
  }
  override set isChecked(isChecked: boolean) {
    super.isChecked = isChecked;
    // Before the toggle is added to a card it has no node, and so nothing to paint.
    if (this.node) paint(this, isChecked ? 'gold' : 'lilac');
  }
}
function account(icon: string, name: string): Account {
  const mark = sprite('hall/common/taken', { x: 160, width: 60, height: 60 }, { stretch: true }).node;
  const hollow = drawing(56, 56, [box(56, 56, 28, { fill: '#0B104099', stroke: { width: 4, color: '#FFFFFF' } })], {
    x: 160,
  });
  const face = card(
    438,
    170,
    'lilac',
    {},
    picture(icon, 100, 100, { x: -140 }),
    label(name, onEnamel(44, 'lilac'), { x: -76, anchorX: 0 }),
    hollow,
    mark,
  );
  return face.addComponent(Object.assign(new Account(), { mark }));
}

export default prefab(
  exchangeType,
  (self) => {
    self.hongbaoNumLabel = headline('', 110);
    self.jinxianSp = row({});
    const price = currency(VOUCHERS, 250);
    self.priceLabel = price.amount;
    // `init` changes the picture and size of this icon for a ticket, so the icon is kept apart
    // from the amount.
    self.m_priceIcon = price.node.getChild('icon')!;
    self.m_icon = node({ width: 340, height: 290 });
    self.leftExchangeCount = label('', money(40));
    self.playerPresent = label('', money(40));
    self.zfbToggle = account('hall/pay/alipay', '支付宝');
    self.weChatToggle = account('hall/pay/wechat', '微信');
    const group = [self.zfbToggle, self.weChatToggle];
    // Both cards get the same array, and get it before the first one is checked below.
    for (const one of group) one.group = group;
    // Alipay is the default account; the class takes WeChat whenever this card is not checked.
    self.zfbToggle.isChecked = true;
    self.typeNode = cardOf(
      'violet',
      { gap: 16 },
      label('兑换账户：', onEnamel(38, 'violet')),
      row({ gap: 20 }, ...group),
    );
    const root = popup(
      { title: '兑换详情', width: WIDE, close: () => self.onClickClose() },
      banner(
        'red',
        node({ x: 248, y: 25 }, burst(460), self.m_icon),
        row({ gap: 14, align: 'start' }, self.hongbaoNumLabel, self.jinxianSp),
        price.node,
      ),
      well(
        WIDTH,
        92,
        {},
        row(
          { width: WIDTH, pack: 'spread', padding: [36, 0, 60, 0] },
          row({ gap: 6 }, label('今日剩余兑换次数：', TEXT.caption), self.leftExchangeCount),
          row({ gap: 12 }, picture(VOUCHERS, 60), label('拥有', TEXT.caption), self.playerPresent),
        ),
      ),
      self.typeNode,
      button('立即兑换', 'gold', () => self.onClickBuy(), { size: 'large', width: 440 }),
    );
    // `init` sets the height of this panel: 0 for money, 100 for coins, where the account card is
    // hidden.
    self.mianBanNode = root.getChild('panel')!;
    return root;
  },
  function* (popup) {
    // With the sample's `selfUseNum` of 0, the corner mark shows 2 - 0 = 2 exchanges left for
    // life.
    popup.init(offerOf({ dayType: 2, limitDays: 2 }));
    yield '';
    popup.init(offerOf({ goodType: EXCHANGE_FOR_COINS, nameStr: '70万金币' }));
    yield 'coins';
  },
);

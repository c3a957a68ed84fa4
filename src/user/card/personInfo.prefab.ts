/*
 * Builds the card of another player: his identity on top, and below it three tabs with gifts, VIP
 * cards and the gift history. The widgets go into the fields of `personInfo`, whose `setData`
 * writes the player into them and whose `showHistory` calls `makeRow` for the records of these two
 * players. The sample follows the order that the class needs: first the player, then the history,
 * since choosing the records needs his ids.
 */
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { timeFtt } from '~/common/tool/time';
import { prefab } from '~/common/ui/prefab';
import {
  button,
  card,
  column,
  currency,
  drawing,
  halo,
  head,
  inside,
  label,
  listRow,
  node,
  picture,
  popup,
  row,
  scroll,
  sprite,
  tab,
  tabbed,
  WIDE,
  well,
} from '~/common/widget/kit';
import { box, gradient, onEnamel, TEXT } from '~/common/widget/look';
import { personInfo } from './personInfo';

const WIDTH = inside(WIDE);
const PAGE = { width: WIDTH, height: 616 };
const GIFT = { width: 292, height: 568 };
const BUBBLE = { width: 330, height: 182 };

/**
 * Goods ids, like `VIP_CARDS`; `gift` looks up icon and name with them.
 */
const FLOWERS = [10_000_000, 100_000_000, 1_000_000_000];
const VIP_CARDS = [1301, 1302, 1303];

/** The speech bubble with the player's signature. */
function bubble(self: personInfo) {
  const { width, height } = BUBBLE;
  const stroke = { width: 4, color: '#2A1684' };
  // The text wraps at 330 - 48 = 282, which leaves 24 free on each side.
  self.m_signatureLabel = label('', { size: 32, bold: true, color: 0x2a1684, wrap: width - 48 }, { y: 2 });
  // The tail is drawn twice. The outlined one lies under the box; the smaller white one, without
  // an outline, then covers the box's border where the two meet, so that both look like one shape.
  self.m_bubble = drawing(
    width,
    height,
    [
      { kind: 'poly', points: [4, 42, -32, 60, 4, 78], fill: '#FFFFFF', stroke },
      box(width, height, 28, { fill: gradient([0, '#FFFFFF'], [1, '#E4DCFF']), stroke }),
      { kind: 'poly', points: [6, 46, -22, 60, 6, 74], fill: '#FFFFFF' },
    ],
    { x: 284 },
    self.m_signatureLabel,
  ).node;
  return self.m_bubble;
}

function identity(self: personInfo) {
  const face = head('hall/head/head0', 190, 'gold', { x: -350 });
  self.m_headNode = face.picture;
  self.m_nameLabel = label('', { ...TEXT.line, size: 42 });
  self.m_vipNode = sprite('');
  self.m_IDLabel = label('', TEXT.line);
  const coins = currency('hall/goods/1001', 300);
  self.m_coinLabel = coins.amount;
  return node(
    { width: WIDTH, height: 250 },
    sprite('hall/banner/violet'),
    face,
    column(
      { gap: 12, width: 320, align: 'start', x: -70 },
      row({ gap: 14, height: 56 }, self.m_nameLabel, self.m_vipNode),
      self.m_IDLabel,
      coins.node,
    ),
    bubble(self),
  );
}

function gift(self: personInfo, goodsID: number) {
  // The goods data is read while the card is being built, so it must be known before the popup
  // opens.
  const { goodsIcon, goodsName } = GoodsInfoDataCache.getGoodsInfoByID(goodsID);
  return card(
    GIFT.width,
    GIFT.height,
    'violet',
    {},
    halo(270, 300, '#ffffff', { y: 80 }),
    column(
      { ...GIFT, gap: 24, pack: 'center' },
      node(
        { width: 240, height: 300 },
        sprite(`hall/goods/${goodsIcon}`, { width: 236, height: 236 }, { stretch: true }),
      ),
      label(goodsName, { ...onEnamel(44, 'violet'), apart: true }),
      button('赠送', 'gold', () => self.onClickGive(goodsID), { width: 250 }),
    ),
  );
}
const gifts = (self: personInfo, ids: number[]) => row({ gap: 18 }, ...ids.map((id) => gift(self, id)));

export default prefab(
  personInfo,
  (self) => {
    // The popup makes its rows through this function, which keeps the layout out of the class.
    self.makeRow = ({ nickname, targetNickname, opTime, itemId }, isReceived) => {
      const { goodsIcon, goodsName } = GoodsInfoDataCache.getGoodsInfoByID(itemId);
      // The id in brackets is the card's player in both directions, taken from the label that
      // `setData` wrote. A gift to him reads "送给 老船长 (ID:88010938)".
      const who = `${isReceived ? `收到 ${nickname}` : `送给 ${targetNickname}`} (${self.m_IDLabel.text})`;
      // `opTime` counts seconds while `Date` takes milliseconds, hence the factor 1000.
      return listRow(
        WIDTH - 40,
        'violet',
        picture(`hall/goods/${goodsIcon}`, 100),
        label(goodsName, onEnamel(38, 'violet')),
        label(who, onEnamel(30, 'violet', isReceived ? 0xb8ff9a : 0xfff3b0)),
        label(timeFtt('yyyy-MM-dd', new Date(opTime * 1000)), onEnamel(30, 'violet')),
      );
    };
    // `onClickShowType` counts from 1. The names must stand in the same order as `self.pages`,
    // because tab and page are chosen by the same number.
    self.tabs = ['送礼物', '送VIP卡', '赠送记录'].map((name, index) =>
      tab(name, () => self.onClickShowType(index + 1), 308),
    );
    self.m_listView = column({ width: WIDTH, gap: 20, padding: [0, 24, 0, 24] });
    self.m_nothing = label('你们还没有互赠过礼物', TEXT.hint).node;
    const history = node({}, scroll(WIDTH, PAGE.height, self.m_listView), self.m_nothing);
    self.pages = [gifts(self, FLOWERS), gifts(self, VIP_CARDS), history];
    return popup(
      { title: '玩家信息', width: WIDE, close: () => self.onClickClose() },
      identity(self),
      tabbed(self.tabs, well(PAGE.width, PAGE.height, {}, ...self.pages)),
    );
  },
  function* (popup) {
    // Twelve characters with the line break, so `setData` keeps the larger letters.
    const signature = '天空虽大，\n一起飞才热闹';
    const him = { userId: 88010938, nickname: '老船长' };
    // Both ids are equal, so `showHistory` finds his gifts whichever of the two it compares with.
    const ids = { userID: him.userId, gameID: him.userId };
    popup.setData({ ...ids, faceID: 2, memberOrder: 6, nickName: '老船长', score: 12_886_000, signature });
    yield '';
    const me = { userId: 1, nickname: '我' };
    HallGoodsInfo.setGiveHistory(
      [1_000_000_000, 10_000_000, 1302, 100_000_000].map((itemId, index) => {
        // Indexes 0 and 3 are gifts from me, 1 and 2 are gifts from him, so the history shows both
        // kinds of row.
        const [from, to] = index % 3 ? [him, me] : [me, him];
        // Each record is one day (86 400 seconds) older than the one before.
        const opTime = 1_767_600_000 - index * 86_400;
        return {
          ...from,
          targetUserId: to.userId,
          targetNickname: to.nickname,
          opTime,
          targetOpTime: 0,
          itemId,
          itemNum: 1,
        };
      }),
    );
    popup.onClickShowType(3);
    yield 'history';
  },
);

/*
 * Builds the exchange screen: a strip with the latest exchanges, the player's currencies, the two
 * tabs and the list of offers. Two components share the work. The screen itself handles tabs and
 * buttons, while the description layer, attached to the list's node, moves the strip and fills the
 * scroll area with tiles. The last function shows the money tab and then the coin tab.
 */
import { EXCHANGE_FOR_COINS, EXCHANGE_FOR_MONEY } from '~/common/datamodel/hall/HallExternInfo';
import { currencyLayer } from '~/common/goods/currencyLayer';
import { prefab } from '~/common/ui/prefab';
import {
  banner,
  clickable,
  column,
  drawing,
  grid,
  inside,
  label,
  node,
  picture,
  popup,
  rich,
  row,
  scrollWell,
  tab,
  WIDE,
} from '~/common/widget/kit';
import { box, TEXT } from '~/common/widget/look';
import { online } from '~/config/state';
import { ExchanageDescLayer } from './ExchanageDescLayer';
import { exchangeLayerNew } from './exchangeLayerNew';

const TICKER = { width: 486, height: 136 };
/**
 * The text is anchored at its left end, which lies at 20 - 243 = -223, so 20 pixels inside the
 * strip's left edge.
 */
const notice = (y: number) => rich('', TEXT.line, { anchorX: 0, x: 20 - TICKER.width / 2, y });
/** A panel with two rows. The second panel follows the first. */
const notices = (y: number) => node({ ...TICKER, y }, notice(TICKER.height / 4), notice(-TICKER.height / 4));

export default prefab(
  exchangeLayerNew,
  (self) => {
    const desc = new ExchanageDescLayer();
    self.m_descLayer = desc;
    desc.m_noticeListBg1 = notices(0);
    // Starts one panel height, 136, below the first. The layer moves both upwards, so the second
    // enters as the first leaves.
    desc.m_noticeListBg2 = notices(-TICKER.height);
    const { width, height } = TICKER;
    const ticker = drawing(
      width,
      height,
      [box(width, height, 22, { fill: '#3a062299' })],
      {},
      desc.m_noticeListBg1,
      desc.m_noticeListBg2,
    ).node;
    // Without clipping, the panels would be seen above and below the strip while they move.
    ticker.clips = true;
    desc.m_goodsList = scrollWell(852, grid({ width: inside(WIDE), columns: 3, gap: 16, rowGap: 20, padding: 16 }));
    self.m_hongbaoBtnNode = tab('红 包', () => self.onClickShowTipBtn(EXCHANGE_FOR_MONEY), 320);
    self.m_jinbiBtnNode = tab('金 币', () => self.onClickShowTipBtn(EXCHANGE_FOR_COINS), 320);
    const records = row({ gap: 8, width: 270 }, picture('hall/icon/tasks', 64), label('兑换记录', TEXT.line));
    const list = column(
      { gap: 10 },
      row(
        { gap: 14, width: inside(WIDE), pack: 'spread', padding: [0, 0, 16, 0] },
        row({ gap: 14 }, self.m_hongbaoBtnNode, self.m_jinbiBtnNode),
        clickable(records, () => self.onClickRecord()),
      ),
      desc.m_goodsList,
    );
    // Comes after the panels and the scroll area are assigned, because the component works with
    // them once it runs.
    list.addComponent(desc);
    return popup(
      {
        title: '兑 换',
        width: WIDE,
        close: () => self.onClickClose(),
        help: () => self.onClickQuestion(),
      },
      banner(
        'red',
        'exchange',
        row({ gap: 12 }, picture('hall/icon/notice', 48), label('最新兑换', TEXT.line)),
        ticker,
      ),
      currencyLayer(),
      list,
    );
  },
  function* (screen) {
    // Has to be set before initData, which reads it to decide whether the money tab is visible and
    // chosen.
    online.exchange = true;
    screen.initData();
    yield '';
    screen.onClickShowTipBtn(EXCHANGE_FOR_COINS);
    yield 'coins';
  },
);

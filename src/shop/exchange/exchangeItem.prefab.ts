/*
 * Builds an offer's tile as an empty clickable card, whose face is drawn by setData, and shows a
 * sheet of sample tiles.
 */
import { EXCHANGE_FOR_COINS, type ExchangeItem, NOVICE_TICKET } from '~/common/datamodel/hall/HallExternInfo';
import { prefab } from '~/common/ui/prefab';
import { buildPrefab } from '~/common/ui/screens';
import { card, clickable, grid } from '~/common/widget/kit';
import { exchangeItem } from './exchangeItem';
import { offerOf, screenAt } from './samples';
import { TILE } from './tileFace';

const coins = { goodType: EXCHANGE_FOR_COINS, nameStr: '70万金币' };
/** All the looks that a tile can have. */
const STATES: Partial<ExchangeItem>[] = [
  { vipLowest: 0, nameStr: '2元', price: 200 },
  {},
  { giftLeftNum: 2 },
  { selfLeftNum: 0 },
  { selfLeftNum: 0, canBuyGift: true },
  { selfLeftNum: 0, dayType: 2 },
  { id: NOVICE_TICKET },
  coins,
  { ...coins, nameStr: '5000万金币', price: 50_000, leftNum: 0 },
];

export default prefab(
  exchangeItem,
  (self) => clickable(card(TILE.width, TILE.height, 'violet'), () => self.onClick()),
  ({ node }) => {
    const tiles = STATES.map((state) => {
      const tile = buildPrefab('exchangeItem')!;
      tile.setData(screenAt(node.parent!), offerOf(state));
      return tile;
    });
    // The nine tiles fill three rows at the place of the original tile, which has no offer and is
    // hidden.
    node.parent!.addChild(grid({ columns: 3, width: 920, gap: 16, rowGap: 60, x: node.x, y: node.y }, ...tiles));
    node.active = false;
  },
);

/*
 * Builds the catalogue from two tables: TARGETS gives a grid of small cards, and specialTargets a
 * column of wide cards with a description. Each page scrolls on its own within one common well,
 * and the layer decides which is visible.
 */
import { type SpecialType, TARGETS } from '~/common/define/targets';
import { prefab } from '~/common/ui/prefab';
import {
  card,
  column,
  grid,
  inside,
  label,
  picture,
  popup,
  scroll,
  tab,
  tabbed,
  WIDE,
  well,
} from '~/common/widget/kit';
import { money, onEnamel, TEXT } from '~/common/widget/look';
import { targetPicture } from '../world/fishTypes';
import { specialTargets } from '../world/specialTargets';
import { helpLayer } from './helpLayer';

/**
 * The 40 units taken off the width match the 40 added to the well's height below, so the page is
 * smaller than its well in both directions.
 */
const PAGE = { width: inside(WIDE) - 40, height: 1300 };

/**
 * Picture numbers begin at 1 and the index at 0, so the first entry of TARGETS gets picture 1.
 */
const ordinary = ([name, multiple]: (typeof TARGETS)[number], index: number) =>
  card(
    212,
    256,
    'violet',
    {},
    picture(targetPicture(index + 1), 140, 140, { y: 38 }),
    label(name, onEnamel(30, 'violet'), { y: -62 }),
    label(`x${multiple}`, money(32), { y: -98 }),
  );

/**
 * Positions count from the card's centre, hence the subtraction of half the width. The picture
 * covers 30 to 190 from the left edge, the text begins at 220, and its wrap leaves 40 free on the
 * right.
 */
const special = ([type, { name, effect }]: [type: string, (typeof specialTargets)[SpecialType]]) =>
  card(
    PAGE.width,
    200,
    'violet',
    {},
    picture(targetPicture(Number(type)), 160, 160, { x: 110 - PAGE.width / 2 }),
    label(name, onEnamel(38, 'violet'), { x: 220 - PAGE.width / 2, y: 44, anchorX: 0 }),
    label(effect, { ...TEXT.body, size: 30, wrap: PAGE.width - 260 }, { x: 220 - PAGE.width / 2, y: -30, anchorX: 0 }),
  );

export default prefab(helpLayer, (self) => {
  self.tabs = ['普通机种', '特殊机种'].map((name, page) => tab(name, () => self.btnClickBtn(page), 300));
  // The order must match the tabs above. Four cards of 212 with three gaps of 20 take 908 units of
  // the page's width.
  self.pages = [
    grid({ width: PAGE.width, columns: 4, gap: 20, align: 'center' }, ...TARGETS.map(ordinary)),
    column({ width: PAGE.width, gap: 20 }, ...Object.entries(specialTargets).map(special)),
  ].map((page) => scroll(PAGE.width, PAGE.height, page).node);
  return popup(
    { title: '图鉴', width: WIDE, close: () => self.btnCloseClick() },
    tabbed(self.tabs, well(inside(WIDE), PAGE.height + 40, {}, ...self.pages)),
  );
});

import { FishType, TARGETS } from '~/common/define/targets';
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
import { onClick } from '~/engine/widgets/button';
import { drawingOf } from '../world/fishTypes';
import { helpLayer } from './helpLayer';

const PAGE = { width: inside(WIDE) - 40, height: 1300 };

/** Targets that do more than pay. */
const SPECIAL: [type: number, name: string, effect: string][] = [
  [FishType.FISH_ZHADAN, '雷神号', '击落后释放闪电，连锁击落周围的小型敌机'],
  [FishType.FISH_FROZEN, '冰河号', '击落后冰冻全场，敌机停在原地'],
  [FishType.FISH_DAZHADAN, '毁灭号', '击落后引爆全屏，一次带走所有敌机'],
  [FishType.FISH_MONKEY, '灵猴', '击落后打开木桶，找出更高的奖励'],
  [FishType.FISH_METEOR, '陨石', '击碎后坠落，砸中区域内的敌机'],
  [FishType.FISH_MONEYTREE, '摇钱树', '每次命中都可能掉落金币'],
  [FishType.FISH_CAISHEN, '财神', '击落后转动倍数，按结果发奖'],
  [FishType.FISH_SUPPLYCRATE, '补给箱', '击落后随机获得一件特殊武器'],
];

const ordinary = ([name, multiple]: (typeof TARGETS)[number], index: number) =>
  card(
    212,
    256,
    'violet',
    {},
    picture(drawingOf(index + 1), 140, 140, { y: 38 }),
    label(name, onEnamel(30, 'violet'), { y: -62 }),
    label(`x${multiple}`, money(32), { y: -98 }),
  );

const special = ([type, name, effect]: (typeof SPECIAL)[number]) =>
  card(
    PAGE.width,
    200,
    'violet',
    {},
    picture(drawingOf(type), 160, 160, { x: 110 - PAGE.width / 2 }),
    label(name, onEnamel(38, 'violet'), { x: 220 - PAGE.width / 2, y: 44, anchorX: 0 }),
    label(effect, { ...TEXT.body, size: 30, wrap: PAGE.width - 260 }, { x: 220 - PAGE.width / 2, y: -30, anchorX: 0 }),
  );

export default prefab(helpLayer, (self) => {
  self.tabs = ['普通机种', '特殊机种'].map((name) => tab(name, onClick(self, 'btnClickBtn'), 300));
  self.pages = [
    grid({ width: PAGE.width, columns: 4, gap: 20, align: 'center' }, ...TARGETS.map(ordinary)),
    column({ width: PAGE.width, gap: 20 }, ...SPECIAL.map(special)),
  ].map((page) => scroll(PAGE.width, PAGE.height, page).node);
  return popup(
    { title: '图鉴', width: WIDE, close: onClick(self, 'btnCloseClick') },
    tabbed(self.tabs, well(inside(WIDE), PAGE.height + 40, {}, ...self.pages)),
  );
});

import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { view } from '~/engine/view';
import {
  button,
  checkBox,
  column,
  cornerMark,
  currency,
  drawing,
  input,
  label,
  listRow,
  panel,
  picture,
  progress,
  redDot,
  row,
  seal,
  selectTab,
  tab,
  wellOf,
} from '../widget/kit';
import { box, type Enamel, lin, money, onEnamel, TEXT } from '../widget/look';
import { prefab } from './prefab';

/** Every control once, to hold new ones against: `npm run shots kit`. */
export class Kit extends Component {}

/** The dusk that stands behind the interface. */
export const scenery = (page: Node) => {
  const dusk = lin([0, '#1E1C80'], [0.45, '#4A2AA8'], [1, '#5A2CB8']);
  const { width, height } = view;
  return drawing(width, height, [box(width, height, 0, { fill: dusk })], {}, page).node;
};

const WIDTH = 1000;
const LINE = { width: WIDTH, pack: 'start', gap: 20 } as const;
const FACES: [Enamel, string][] = [
  ['gold', '领取'],
  ['green', '开始'],
  ['blue', '查看'],
  ['red', '拒绝'],
  ['grey', '已领取'],
];
const caption = (text: string) => label(text, TEXT.caption);
const purse = (goods: number, amount: string, click?: () => void) => {
  const bar = currency(`hall/goods/${goods}`, 300, click);
  bar.amount.text = amount;
  return bar.node;
};
const full = <T extends { progress: number; label: { text: string } }>(bar: T, share: number, text: string): T => {
  bar.progress = share;
  bar.label.text = text;
  return bar;
};
const line = (set: Enamel, icon: string, title: string, info: string, end?: string) =>
  listRow(
    WIDTH,
    set,
    picture(icon, 88),
    label(title, onEnamel(38, set)),
    label(info, onEnamel(30, set, 0xfff3b0)),
    end && button(end, set === 'grey' ? 'grey' : 'gold', null, { size: 'small', width: 190 }),
  );

export default prefab(Kit, () => {
  const tabs = ['金币', '钻石', '道具'].map((text) => tab(text, () => {}, 152));
  selectTab(tabs, 0);
  return scenery(
    column(
      { gap: 20, align: 'start', width: WIDTH, height: view.height, pack: 'center' },
      ...(['large', 'medium', 'small'] as const).map((size) =>
        row(LINE, ...FACES.map(([set, text]) => button(text, set, null, { size, width: 184 }))),
      ),
      caption('标签 · 红点 · 角标'),
      row(
        LINE,
        ...tabs,
        redDot(),
        redDot({ count: 5 }),
        redDot({ count: 12 }),
        cornerMark('首充双倍'),
        seal('加送', '+36万'),
      ),
      caption('货币栏 · 进度 · 勾选 · 输入'),
      row(
        { ...LINE, gap: 32 },
        purse(1001, '1286.5万', () => {}),
        purse(1002, '3680', () => {}),
        purse(1003, '92.50'),
      ),
      row(LINE, full(progress(420), 0.6, '60/100'), full(progress(240, 'green'), 0.35, '35%'), checkBox()),
      row(LINE, input(470, '请输入昵称'), label('+128.8万', money(80)), label('x500', money(56))),
      caption('列表行（普通 / 自己 / 完成）'),
      line('violet', 'hall/icon/sign-in', '每日登录', '奖励 金币x5000', '领取'),
      line('gold', 'hall/icon/ranking', '我的排名 第12名', '今日赢取 886.5万'),
      line('grey', 'hall/icon/gift', '击落10架敌机', '奖励 钻石x10', '已领取'),
      row(
        { width: WIDTH, pack: 'center', padding: [0, 40, 0, 0] },
        panel(
          { title: '提示', close: () => {} },
          wellOf(
            {},
            label('红包券不足，是否前往战区获取？', TEXT.body),
            row(
              { gap: 64 },
              button('取消', 'blue', null, { width: 310 }),
              button('前往', 'green', null, { width: 310 }),
            ),
          ),
        ),
      ),
    ),
  );
});

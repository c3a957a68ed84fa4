/*
 * Builds five still pages of sample controls, filled with made-up texts and amounts instead of
 * data from a server. The prefab starts with the basic controls; its generator then swaps the
 * content of the same node for the next page and yields that page's name. Small helpers at the top
 * make the pieces that the first page repeats, while each later page has a builder of its own.
 * Handlers are empty or null, so every state that a click would normally bring about, such as a
 * chosen tab or an open help, has to be set in code.
 */
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { view } from '~/engine/view';
import {
  amount,
  arrowButton,
  banner,
  burst,
  button,
  capsule,
  cardOf,
  cell,
  checkBox,
  chooser,
  claimRow,
  column,
  cornerMark,
  currency,
  divider,
  dotOf,
  dotted,
  drawing,
  extras,
  field,
  head,
  headline,
  helpButton,
  input,
  inside,
  label,
  letter,
  listRow,
  lit,
  node,
  numbered,
  onOff,
  packPopup,
  panel,
  payButton,
  picture,
  popup,
  priceButton,
  progress,
  redDot,
  refill,
  row,
  rules,
  seal,
  selectTab,
  sprite,
  stamp,
  swept,
  tab,
  table,
  WIDE,
  wellOf,
  worth,
} from '../widget/kit';
import { box, type Enamel, gradient, money, onEnamel, TEXT } from '../widget/look';
import { prefab } from './prefab';

/**
 * The page of `npm run shots kit`: every control once, to compare new ones with, then the parts of popups and a pack
 * for sale.
 */
export class Kit extends Component {}

/** The dusk that stands behind the interface. */
const scenery = (page: Node) => {
  // Each stop is a position from 0 to 1 with its colour. The size is read from the view at each
  // call, so the dusk fills whatever size the view has.
  const dusk = gradient([0, '#1E1C80'], [0.45, '#4A2AA8'], [1, '#5A2CB8']);
  const { width, height } = view;
  return drawing(width, height, [box(width, height, 0, { fill: dusk })], {}, page).node;
};

/**
 * Five buttons of 184 and four gaps of 20 make exactly 1000. A wider button or a sixth face needs
 * new numbers here.
 */
const WIDTH = 1000;
/**
 * "as const" keeps 'start' a literal type instead of a plain string. Rows that need another gap
 * spread this and override it.
 */
const LINE = { width: WIDTH, pack: 'start', gap: 20 } as const;
/**
 * Each face is drawn in three sizes, which gives 15 buttons.
 */
const FACES: [Enamel, string][] = [
  ['gold', '领取'],
  ['green', '开始'],
  ['blue', '查看'],
  ['red', '拒绝'],
  ['grey', '已领取'],
];
const caption = (text: string) => label(text, TEXT.caption);
/**
 * The number picks the icon in hall/goods. Without a click handler, undefined is passed on, which
 * shows the bar in its plain form beside the clickable ones.
 */
const purse = (goods: number, amount: string, click?: () => void) => {
  const bar = currency(`hall/goods/${goods}`, 300, click);
  bar.amount.text = amount;
  return bar.node;
};
/**
 * Sets a bar's fill, from 0 to 1, and its text, and hands back the same bar so that it can be
 * written straight into a row. The two aren't tied together: 0.6 and '60/100' have to be kept in
 * step by hand.
 */
const full = <T extends { progress: number; label: { text: string } }>(bar: T, share: number, text: string): T => {
  bar.progress = share;
  bar.label.text = text;
  return bar;
};
/**
 * Without a text for the end, the row gets no button, as in the line of the player's own rank. A
 * grey row gets a grey button and any other a gold one, so a claimed reward looks finished as a
 * whole.
 */
const line = (set: Enamel, icon: string, title: string, info: string, end?: string) =>
  listRow(
    WIDTH,
    set,
    picture(icon, 88),
    label(title, onEnamel(38, set)),
    label(info, onEnamel(30, set, 0xfff3b0)),
    end && button(end, set === 'grey' ? 'grey' : 'gold', null, { size: 'small', width: 190 }),
  );

const nothing = () => {};

const controls = () => {
  const tabs = ['金币', '钻石', '道具'].map((text) => tab(text, () => {}, 152));
  // Marks the first tab as the chosen one, so that both looks of a tab stand side by side.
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
};

const PAGE = inside(WIDE);
/**
 * A row of a reward list in one of its three states. The state is given apart from the count, so
 * the caller has to choose a pair that fits: 'ready' with 30 of 30, 'open' with 12 of 30.
 */
const reward = (claim: 'ready' | 'open' | 'taken', title: string, done: number) => {
  // Kept in a variable because the row only shows the bar, while the count is set on the bar
  // itself further down.
  const bar = progress(260);
  const line = claimRow({
    width: PAGE,
    title: label(title, onEnamel(38, 'violet')),
    info: bar,
    cells: [cell('hall/goods/1001', 'x60万', 100), cell('hall/goods/1201', 'x3', 100)],
    click: nothing,
  });
  // The goal is 30 in each row, whatever its title says.
  bar.count(done, 30);
  line.show(claim);
  return line;
};

const pieces = () => {
  // Wrapped in dotted so that dotOf can find the red dot of a tab later.
  const tabs = ['登录有礼', '双节礼包'].map((text) => dotted(tab(text, nothing, 260)));
  const locked = tab('未开放', nothing, 200);
  const [wins, lottery] = ['100万', '800'].map((text) => tab(text, nothing, 112, { icon: 'hall/goods/1001' }));
  selectTab(tabs, 0);
  // Shows the look of a tab that can't be pressed.
  locked.interactable = false;
  dotOf(tabs[0]!).active = true;
  // This tab is not in the list given to selectTab, so it is marked by itself. The one beside it
  // stays unmarked for comparison.
  wins!.isCurrent = true;
  const account = field('hall/icon/user', '填写账号', '请输入账号');
  account.input.text = 'sky88';
  // Puts the field into its error state, with a filled-in account above the message.
  account.tip.text = '账号格式错误';
  const send = button('发送验证码', 'blue', nothing, { size: 'small', width: 258 });
  // Switched on here; the second switch in the row below is left as it is created, so the two can
  // be compared.
  const sound = onOff();
  sound.isChecked = true;
  return scenery(
    column(
      { gap: 20, width: PAGE, height: view.height, pack: 'center' },
      banner('blue', 'tasks', '天天做任务', headline('奖励领不停'), capsule('活动倒计时 101:12:36')),
      row({ gap: 14 }, ...tabs, locked, wins, lottery),
      reward('ready', '累计充值30元', 30),
      reward('open', '累计充值很多很多很多元', 12),
      reward('taken', '累计充值6元', 30),
      cardOf('violet', {}, numbered(1, '设置账号密码'), account, field('hall/icon/sms', '验证码', '', { end: send })),
      row(
        { width: PAGE, pack: 'spread' },
        helpButton(nothing),
        arrowButton('left', nothing),
        sound,
        onOff(),
        priceButton('购买', '100钻石', 'gold', nothing),
        seal('加送', '+36万'),
      ),
      chooser({ least: nothing, less: nothing, more: nothing, most: nothing }),
      row(
        { width: PAGE, pack: 'spread' },
        capsule('可领取', 'green'),
        amount('hall/goods/1001', 'x50000', 56),
        stamp('已购买', { scale: 0.6 }),
        lit(button('立即购买', 'gold', nothing, { size: 'large' })),
      ),
      table([320, 240, 392], ['赢金目标', '名额', '奖励'], ['100万', 100, amount('hall/goods/1001', 50000, 32)]),
    ),
  );
};

const offer = () => {
  const coins = worth('violet', sprite('hall/shop/gold5'), label('金币', TEXT.line), headline('1200000', 92));
  // Added as a child of the coins, not as a further part of the pack, so its position is relative
  // to them and it moves along with them.
  coins.addChild(cornerMark('终身限购一次', { x: -300, y: 140, scale: 1.3 }));
  // The popup is returned without the dusk of scenery, as is the one with the rules.
  return packPopup(
    { title: '新手礼包', hero: 'new-player', close: nothing },
    coins,
    extras(['hall/shop/zuanshi2', '钻石x20'], ['hall/goods/1201', '狂暴卡x5'], ['hall/goods/1202', '瞄准卡x5']),
    payButton('6元抢购', nothing),
  );
};

const readings = () =>
  scenery(
    column(
      { gap: 40 },
      letter(
        PAGE,
        400,
        {},
        column(
          { gap: 20, align: 'start', width: PAGE - 100 },
          label('维护补偿发放通知', TEXT.letterTitle),
          label('感谢您的耐心等待，特送上补给一份，请点击下方按钮领取。', { ...TEXT.letter, wrap: PAGE - 100 }),
        ),
      ),
      swept(
        listRow(
          PAGE,
          'bronze',
          head('hall/head/head1'),
          label('天空老机长', onEnamel(38, 'bronze')),
          label('堆金积玉', onEnamel(30, 'bronze', 0xfff3b0)),
          currency('hall/goods/1001', 282).node,
        ),
      ),
      divider('额外赠送'),
      extras(
        ['hall/shop/zuanshi3', '钻石', label(20, money(56))],
        ['hall/goods/1003', '红包券', label('1~5', money(56))],
      ),
      label('原价328元', TEXT.oldPrice),
      burst(300),
    ),
  );

/**
 * Written without numbers: the rules page puts them in front by position, so lines can be moved or
 * added freely.
 */
const game = ['赢金争霸的每个档位上榜都有名额限制，先到先得。', '根据达成赢金目标的时间排名，越早完成，排名越高。'];
const explained = () => {
  const help = rules(
    label('规则', TEXT.heading),
    ...game.map((line, index) => `${index + 1}、${line}`),
    table([300, 240, 336], ['赢金目标', '名额', '奖励'], ['100万', 100, 50000], ['300万', 80, 200000]),
  );
  // Nobody presses the help button on this page, so the help is opened by hand.
  help.active = true;
  return popup({ title: '赢金争霸', width: WIDE, close: nothing, help }, banner('gold', 'win-race', '我的赢金'));
};

export default prefab(
  Kit,
  () => node({ width: view.width, height: view.height }, controls()),
  function* ({ node }) {
    // The empty name belongs to the page that the prefab was built with, the basic controls.
    yield '';
    // The content has to change before the yield that names it; the other way round, a name would
    // go with the page before. Since a generator runs only when asked for its next value, each
    // page is built just when its turn comes.
    refill(node, pieces());
    yield 'pieces';
    refill(node, offer());
    yield 'pack';
    refill(node, readings());
    yield 'readings';
    refill(node, explained());
    yield 'rules';
  },
);

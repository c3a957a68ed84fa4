/*
 * Lays out a single page of sample controls in the states they can take, with fixed texts and
 * amounts. The layout callback first makes the controls whose state is set through properties,
 * such as the tabs, the account field and the switch, then nests them with the rest in one column
 * inside `scenery`. The click handlers passed in do nothing, so a state changes here only by
 * editing the layout. The component itself holds no logic.
 */
import { Component } from '~/engine/component';
import { view } from '~/engine/view';
import {
  amount,
  arrowButton,
  banner,
  button,
  capsule,
  cardOf,
  cell,
  chooser,
  claimRow,
  column,
  dotOf,
  dotted,
  field,
  headline,
  helpButton,
  label,
  lit,
  numbered,
  onOff,
  priceButton,
  progress,
  row,
  seal,
  selectTab,
  stamp,
  tab,
  table,
} from '../widget/kit';
import { onEnamel } from '../widget/look';
import { scenery } from './kit.prefab';
import { prefab } from './prefab';

/** What popups are put together from; `kit` shows the single controls. */
export class Kit2 extends Component {}

/**
 * Shared by the column, the claim rows and the spread rows. The three table columns must add up to
 * it as well: 320 + 240 + 392 = 952.
 */
const WIDTH = 952;
const nothing = () => {};

/**
 * The claim state and the count are set independently, so callers must pass a pair that fits:
 * 'ready' and 'taken' come with 30 of 30, 'open' with 12 of 30.
 */
const reward = (claim: 'ready' | 'open' | 'taken', title: string, done: number) => {
  const bar = progress(260);
  const line = claimRow({
    width: WIDTH,
    title: label(title, onEnamel(38, 'violet')),
    info: bar,
    cells: [cell('hall/goods/1001', 'x60万', 100), cell('hall/goods/1201', 'x3', 100)],
    click: nothing,
  });
  bar.count(done, 30);
  line.show(claim);
  return line;
};

export default prefab(Kit2, () => {
  const tabs = ['登录有礼', '双节礼包'].map((text) => dotted(tab(text, nothing, 260)));
  const locked = tab('未开放', nothing, 200);
  const [wins, lottery] = ['100万', '800'].map((text) => tab(text, nothing, 112, { icon: 'hall/goods/1001' }));
  selectTab(tabs, 0);
  locked.interactable = false;
  // The dot belongs to the tab that `dotted` wrapped, so it is reached through `dotOf`; only the
  // first tab shows one here.
  dotOf(tabs[0]!).active = true;
  wins!.isCurrent = true;
  const account = field('hall/icon/user', '填写账号', '请输入账号');
  account.input.text = 'sky88';
  account.tip.text = '账号格式错误';
  const send = button('发送验证码', 'blue', nothing, { size: 'small', width: 258 });
  const sound = onOff();
  sound.isChecked = true;
  return scenery(
    column(
      { gap: 20, width: WIDTH, height: view.height, pack: 'center' },
      banner('blue', 'tasks', '天天做任务', headline('奖励领不停'), capsule('活动倒计时 101:12:36')),
      row({ gap: 14 }, ...tabs, locked, wins, lottery),
      reward('ready', '累计充值30元', 30),
      reward('open', '累计充值很多很多很多元', 12),
      reward('taken', '累计充值6元', 30),
      cardOf('violet', {}, numbered(1, '设置账号密码'), account, field('hall/icon/sms', '验证码', '', { end: send })),
      row(
        { width: WIDTH, pack: 'spread' },
        helpButton(nothing),
        arrowButton('left', nothing),
        sound,
        onOff(),
        priceButton('购买', '100钻石', 'gold', nothing),
        seal('加送', '+36万'),
      ),
      chooser({ least: nothing, less: nothing, more: nothing, most: nothing }),
      row(
        { width: WIDTH, pack: 'spread' },
        capsule('可领取', 'green'),
        amount('hall/goods/1001', 'x50000', 56),
        stamp('已购买', { scale: 0.6 }),
        lit(button('立即购买', 'gold', nothing, { size: 'large' })),
      ),
      table([320, 240, 392], ['赢金目标', '名额', '奖励'], ['100万', 100, amount('hall/goods/1001', 50000, 32)]),
    ),
  );
});

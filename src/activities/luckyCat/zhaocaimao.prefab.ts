/*
 * Builds the lucky cat's popup and walks it through its states with sample answers. `layout`
 * creates the labels, buttons and coins and hands them to the `zhaocaimao` instance, which later
 * fills, shows and hides them. The generator at the end sets the time of play, puts an answer into
 * `ZhaoCaiInfo` and yields the name of the state that this brings up.
 */
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { ZhaoCaiInfo } from '~/common/datamodel/hall/ZhaoCaiInfo';
import { prefab } from '~/common/ui/prefab';
import { button, drawing, label, node, picture, pill, popup, row, rulesOf, sprite } from '~/common/widget/kit';
import { box, enamel, gradient, money, onEnamel, plate, TEXT } from '~/common/widget/look';
import { by, forever, sequence, sineInOut, to } from '~/engine/actions';
import { clock } from '~/engine/clock';
import type { Node } from '~/engine/node';
import { PLAYED_ENOUGH } from './playTime';
import { zhaocaimao } from './zhaocaimao';

const SCENE = { width: 884, height: 600 };
/**
 * The point the paw turns about, measured from the middle of the cat.
 */
const SHOULDER = { x: 58, y: -45 };
const FLYING: [x: number, y: number, size: number, angle: number][] = [
  [-355, 155, 66, 0],
  [-210, 235, 52, -25],
  [-300, 40, 60, 30],
  [-40, 245, 54, 15],
  [195, 240, 50, -20],
  [320, 205, 68, 10],
  [365, 70, 56, -30],
];

/** The cat, waving its paw. */
function cat(): Node {
  // The node sits at the shoulder and the sprite is moved back by the same amount. The picture
  // stays in place, but the node's angle now turns it about the shoulder.
  const paw = node(SHOULDER, sprite('hall/cat/paw', { x: -SHOULDER.x, y: -SHOULDER.y }));
  // The swing starts and ends at 4, so the first round begins without a jump.
  paw.angle = 4;
  paw.runAction(forever(sequence(to(0.8, { angle: -20 }, sineInOut), to(0.8, { angle: 4 }, sineInOut))));
  return node({ y: -30, scale: 1.86 }, paw, sprite('hall/cat/body'));
}

/** Coins that move up and down, each at its own speed. */
const flyingCoins = () =>
  node(
    {},
    ...FLYING.map(([x, y, size, angle], index) => {
      const coin = picture('fishing/game/coin', size, size, { x, y, angle }).node;
      // From 0.7 s for the first coin to 1.3 s for the seventh, so they drift out of step. The two
      // moves of 22 cancel out, and a coin keeps its place.
      const time = 0.7 + 0.1 * index;
      coin.runAction(forever(sequence(by(time, { y: 22 }, sineInOut), by(time, { y: -22 }, sineInOut))));
      return coin;
    }),
  );

/** The board with the cat's savings, at the lower edge of the scene. */
function board(self: zhaocaimao): Node {
  self.lijin_label = label('', { ...money(88), fit: 340 });
  // A ribbon with a notch 40 deep at either end: the edge runs in from 834 to 794 at half the
  // height, and from 0 to 40 on the left.
  const tails = [
    {
      kind: 'poly' as const,
      points: [0, 0, 834, 0, 794, 56, 834, 112, 0, 112, 40, 56],
      fill: enamel('red'),
      stroke: { width: 5, color: '#74082A' },
    },
  ];
  const hollow = box(648, 106, 20, {
    fill: gradient([0, '#8E1030'], [0.5, '#4A0418'], [1, '#6E0A26']),
    stroke: { width: 4, color: '#A14C06' },
  });
  return node(
    { width: 834, height: 150 },
    drawing(834, 112, tails, { y: -26 }),
    drawing(704, 150, plate(704, 150, 'gold', { r: 30 })),
    drawing(648, 106, [hollow]),
    label('下月礼金', onEnamel(42, 'red', 0xfff3b0), { x: -200 }),
    node({ x: 130 }, self.lijin_label),
  );
}

/**
 * All three buttons are laid out below one another, but the cat's `show` leaves exactly one of
 * them active.
 */
const layout = (self: zhaocaimao) => {
  const size = { size: 'huge', width: 480 } as const;
  self.coins = flyingCoins();
  self.zhaoNum_label = label('0/7', money(42));
  self.time_label = label('', { ...TEXT.reward, fit: 440 });
  self.button = button('招 财', 'gold', () => self.onClickLuckGold(), size);
  self.mouthBtn = button('领取礼金', 'gold', () => self.onClickReceiveMoney(), size);
  self.jihuoBtn = button('激 活', 'green', () => self.onclickJiHuo(), size);
  const help = rulesOf(
    '招财说明',
    '1、招财是对持续活跃机长的福利，仅符合条件的机长可见',
    '2、每天游戏满一定时间即可招财一次，每次获得招财奖励并累积下月礼金',
    '3、每次招财获得6000金币，并为下月礼金增加2000金币',
    '4、每月初始礼金58000金币，加上月累积部分，次月首次登录免费领取',
  );
  return popup(
    { title: '招财猫', width: 940, close: () => self.onClickClose(), help },
    node(
      { ...SCENE, height: SCENE.height + 110 },
      node(
        { y: 55 },
        sprite('hall/cat/scene'),
        self.coins,
        picture('hall/shop/gold5', 300, 240, { x: -290, y: -190 }),
        picture('hall/shop/gold5', 300, 240, { x: 290, y: -190 }),
        cat(),
      ),
      node({ y: -275 }, board(self)),
    ),
    row(
      { gap: 32, height: 76 },
      pill(274, 76, {}, row({ gap: 28 }, label('今日招财', TEXT.body), self.zhaoNum_label)),
      self.time_label,
    ),
    self.button,
    self.mouthBtn,
    self.jihuoBtn,
  );
};

export default prefab(zhaocaimao, layout, function* (cat) {
  const now = Math.floor(clock.date() / 1000);
  // Call, bonus and present share one moment, hence one day and one month: no free call and no
  // bonus are due.
  const state = { code: 0, msg: '', curTime: now, callTime: now, callCount: 3, recvTime: now, nextMonthMoney: 64_000 };
  const playTime = { playGameTime: PLAYED_ENOUGH };
  // The cat keeps this very object, so the writes to `playTime` below reach it.
  cat.init(playTime);
  yield 1;
  ZhaoCaiInfo.setBackQueryCallMoney(state);
  // The cat takes this for a call whose answer was lost, and lets the player wait.
  playTime.playGameTime = PLAYED_ENOUGH;
  ZhaoCaiInfo.setBackQueryCallMoney(state);
  yield '';
  // Leaves 600 - 216 = 384 seconds to play, shown as 00:06:24.
  playTime.playGameTime = 216;
  ZhaoCaiInfo.setBackQueryCallMoney(state);
  yield 0.1;
  yield 'waiting';
  // A `recvTime` of 0 lies in another month than now, which makes the bonus due.
  ZhaoCaiInfo.setBackQueryCallMoney({ ...state, callCount: 0, recvTime: 0 });
  yield 0.1;
  yield 'bonus';
  ZhaoCaiInfo.setBackQueryCallMoney({ ...state, callCount: 7 });
  yield 0.1;
  yield 'used up';
  // The VIP level is shared by the whole program, so it is put back after the last state.
  const vip = AccountInfo.menberOrder;
  AccountInfo.menberOrder = 0;
  // A `callTime` of 0 means that the cat was never called, which also rules out a bonus.
  ZhaoCaiInfo.setBackQueryCallMoney({ ...state, callTime: 0, callCount: 0 });
  yield 0.1;
  yield 'no VIP';
  AccountInfo.menberOrder = vip;
});

import { AudioManager } from '~/common/audio/AudioManager';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { FormatNumToStringSW } from '~/common/tool/format';
import { timeDiffno } from '~/common/tool/time';
import { ask, PATIENCE } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab, showTips } from '~/common/ui/screens';
import { countDown } from '~/common/widget/countDown';
import { dotOf, type Labelled, type lamps, paint, popIn, selectTab, type Tab } from '~/common/widget/kit';
import type { Enamel } from '~/common/widget/look';
import { clock, type Timer } from '~/engine/clock';
import type { Node } from '~/engine/node';
import { ofPlayer } from '~/engine/observable';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import { buyOffer } from '~/platform/payment/purchase';
import { closeWithHall } from '../closeWithHall';
import type { NumberMachine } from './NumberMachine';
import {
  type BuyState,
  buyStateOf,
  FINAL,
  isPackWaiting,
  type PoolState,
  type PresalePack,
  poolStateOf,
} from './presale';

/** The texts of the buttons. States without a colour have no button. The price follows a ￥ at the end. */
const BUY: Record<BuyState, [text: string, set?: Enamel]> = {
  deposit: ['定金￥', 'gold'],
  early: ['支付尾款￥', 'blue'],
  balance: ['支付尾款￥', 'gold'],
  bought: ['已购买'],
  over: ['预售已结束'],
};
const POOL: Record<PoolState, [text: string, set?: Enamel]> = {
  closed: ['支付定金可摇奖'],
  draw: ['点击摇奖', 'gold'],
  drawn: ['明日再来'],
  unpaid: ['未支付尾款'],
  ready: ['领取', 'gold'],
  taken: ['已领取'],
  over: ['未参与预售'],
};

/** The player's last number for each pack, until the game is closed. */
const lastDraws = ofPlayer(() => [9_999_999, 9_999_999, 9_999_999]);
/** Seconds that the reels turn, and how much faster the lamps change meanwhile. */
const TURN_SECONDS = 6;
const LAMP_SPEED = 5;

/** From these VIP levels on, the second and the third pack are shown first. */
const LEVELS = [2, 5];

/** Three packs, each paid in two parts. In between, each day's draw adds coins, which the second payment releases. */
export class double11Layer extends PopupBaseLayer {
  override isAni = true;
  tabNode: Tab[] = [];
  /** The parts that only one pack shows. */
  pageNode: Node[][] = [];
  /** Fills the cells with the goods of a pack. */
  showGoods!: (pack: PresalePack) => void;
  /** The full price of the pack. */
  price!: Node;
  lottyNode!: NumberMachine;
  lights!: ReturnType<typeof lamps>;
  /** The coins drawn so far, with a pile of them. */
  pool!: Node;
  poolGoldText!: Label;
  poolBtn!: Labelled<Button>;
  lideText!: Label;
  remainTimeText!: Label;
  buyBtn!: Labelled<Button>;

  /** The reels turn, and the new number isn't shown yet. */
  private isTurning = false;
  /** The current tab, from 0. */
  private selectIndex = -1;
  private remainTime = 0;
  private countdown?: Timer;

  override start() {
    this.bind(HallGoodsInfo, 'offsetGoodsInfo', () => this.query());
    closeWithHall(this);
    this.onCLickTabBtn(LEVELS.filter((level) => AccountInfo.menberOrder >= level).length);
    this.watch(PayInfo, 'double11Gift', ({ remainTime }) => this.refreshUI(remainTime));
    this.query();
  }

  onCLickTabBtn(index: number) {
    this.selectIndex = index;
    selectTab(this.tabNode, index);
    for (const [page, nodes] of this.pageNode.entries()) for (const node of nodes) node.active = page === index;
    for (const node of this.pageNode[index]!) popIn(node);
    if (this.pack) this.lottyNode.show(lastDraws[index]!);
    this.showPack();
  }

  onClickBuy() {
    const { pack } = this;
    const state = pack && buyStateOf(pack, this.isPresale);
    if (state === 'deposit') openPrefab('payDingjin', this.node)?.setData(pack!);
    if (state === 'early') showTips('还未到支付尾款时间');
    if (state === 'balance') buyOffer({ ...pack!, name: '预售尾款' }, this.node);
  }

  onClickLotty() {
    const { pack } = this;
    const state = pack && poolStateOf(pack, this.isPresale);
    if (state === 'draw') this.draw(pack!, this.selectIndex);
    if (state === 'ready') this.collect(pack!, this.selectIndex);
  }

  private query() {
    PayInfo.sendQueryDouble11GiftRequset();
  }

  private get pack(): PresalePack | undefined {
    return PayInfo.double11Gift?.payOrderItem[this.selectIndex];
  }
  private get isPresale() {
    return this.remainTime > FINAL;
  }

  private refreshUI(remainTime: number) {
    if (!this.countdown) this.lottyNode.show(lastDraws[this.selectIndex]!);
    this.countdown?.cancel();
    this.countdown = countDown(this, remainTime, (left) => {
      this.remainTime = left;
      if (left >= FINAL) this.remainTimeText.text = timeText(left - FINAL);
    });
    if (!this.isPresale) this.remainTimeText.text = '尾款支付中';
    this.showPack();
  }

  private showPack() {
    for (const [index, tab] of this.tabNode.entries()) {
      const one = PayInfo.double11Gift?.payOrderItem[index];
      dotOf(tab).active = one !== undefined && isPackWaiting(one, this.isPresale);
    }
    const { pack, isPresale, buyBtn, poolBtn } = this;
    if (!pack) return;
    this.price.active = true;
    this.showGoods(pack);
    this.lideText.text = `付定金立得${FormatNumToStringSW(pack.extraGold)}`;
    this.poolGoldText.text = `奖池金币已累计：${pack.goldPool}`;
    showFace(buyBtn, BUY[buyStateOf(pack, isPresale)], pack.price);
    showFace(poolBtn, POOL[poolStateOf(pack, isPresale)]);
    dotOf(poolBtn).active = poolBtn.interactable;
  }

  private draw(pack: PresalePack, index: number) {
    const send = () => {
      PayInfo.sendQueryDouble11Lottery(index + 1);
      pack.lotteryState = true;
      this.showPack();
    };
    ask(this, PayInfo, 'BackDouble11Lottery', send, {
      seconds: PATIENCE,
      onAnswer: ({ code, msg, gold }) => {
        if (code === 0) this.backLottery(index, gold);
        else showTips(msg);
      },
      // The next answer unlocks the button. It waits until the reels stand still.
      query: () => this.isTurning || this.query(),
    });
  }

  private collect(pack: PresalePack, index: number) {
    const send = () => {
      PayInfo.sendQueryDouble11Reword(index + 1);
      pack.recveState = 2;
      this.showPack();
    };
    ask(this, PayInfo, 'BackDouble11Reword', send, {
      // The reward is shown by itself.
      onAnswer: ({ code, msg }) => code !== 0 && showTips(msg),
      query: () => this.query(),
    });
  }

  private backLottery(index: number, gold: number) {
    lastDraws[index] = gold;
    // The player has switched to another pack. The number is shown when he comes back.
    if (index !== this.selectIndex) return;
    this.isTurning = true;
    AudioManager.playEffect('audio/start_the_lottery');
    const stopDrum = AudioManager.playLoop('audio/In_the_lottery');
    this.lights.pace.factor = LAMP_SPEED;
    this.lottyNode.turnTo(gold);
    // Runs even if the popup is closed by then: the hall also needs the answer.
    clock.after(TURN_SECONDS, () => {
      stopDrum();
      this.isTurning = false;
      this.query();
      if (!this.isValid) return;
      this.lights.pace.factor = 1;
      popIn(this.pool);
    });
  }
}

function timeText(seconds: number): string {
  const { day, hours, min, sec } = timeDiffno(0, seconds);
  return `${day}天${hours}时${min}分${sec}秒后`;
}

function showFace(button: Labelled<Button>, [text, set]: [text: string, set?: Enamel], price = 0) {
  button.label.text = text.endsWith('￥') ? text + price : text;
  button.interactable = set !== undefined;
  if (set) paint(button, set);
}

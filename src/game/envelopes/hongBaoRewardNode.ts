import { AudioManager } from '~/common/audio/AudioManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import type { GuideStep } from '~/common/datamodel/hall/GuideInfo';
import type { CMD_FISH } from '~/common/define/CMD_FISH';
import { GuideManager } from '~/common/guide/GuideManager';
import type { Received } from '~/common/net/commands';
import { FormatNumToString } from '~/common/tool/format';
import { ask, PATIENCE } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab, showTips } from '~/common/ui/screens';
import { countDownAwake } from '~/common/widget/countDown';
import { showFor } from '~/common/widget/nodeTimers';
import { game } from '~/config/state';
import { cubicOut, sequence, to } from '~/engine/actions';
import type { Node, Running } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { Sprite } from '~/engine/widgets/sprite';
import { createParticle } from '../effects/particles';
import { FishManager } from '../world/FishManager';
import { openedEnvelope, pocketOf } from './openedEnvelope';
import { FEW_VOUCHERS, showFastReward } from './speedUp/reminder';

type Opened = Received<typeof CMD_FISH.OPEN_HONGBAO>;

/** Seconds until the popup picks an envelope by itself, and until it closes by itself after the reveal. */
const PICKS = 10;
const CLOSES = 12;
/** Seconds from the end of the opening until the other envelopes open, and from there to the countdown. */
const REVEAL = 0.5;
const SETTLE = 0.2;
/** Opacity of the dark background if the popup opened by itself, so that the player can still read his coins. */
const DIMMING = 90;

const turnOver = (width: number) => sequence(to(0, { scaleX: 0 }), to(0.3, { scaleX: width }, cubicOut));

/** Four red envelopes. The player opens one, and the server says what was in it and in the others. */
export class hongBaoRewardNode extends PopupBaseLayer {
  /** The closed envelopes, in order. */
  selectItems: Node[] = [];
  /** The parent of all envelopes. */
  m_mianbanNode!: Node;
  /** The shots that were counted. */
  m_showLabel!: Label;
  night!: Node;
  /** The countdown to the automatic pick, and a finger that points at the envelope. */
  autoLabel!: Label;
  bgGuideNode2!: Node;
  fingerNode!: Node;
  /** The light behind the picked envelope. */
  m_guang!: Node;
  hongbaoOpenAnimNode!: Skeleton;
  /** The amount on the slip that rises out of the picked envelope. */
  m_Numlabel!: Label;
  animLabelContent!: Node;
  hongbaofanbeiNode!: Node;
  m_TimeLabel!: Label;

  private usePao = 0;
  /** The envelope that the player picked. */
  private picked: Node | null = null;
  private answer: Opened | null = null;
  /** Whether the tutorial has pointed at an envelope. */
  private isGuide = false;
  private countdown?: Running;

  init(shots: number, isAutomatic: boolean) {
    this.showShots(shots);
    this.bgGuideNode2.active = this.fingerNode.active = isAutomatic;
    this.night.opacity = isAutomatic ? DIMMING : 255;
  }

  override onLoad() {
    // The envelope may become full while the popup is open.
    this.bind(FishInfo, 'hongbaoInfo', ({ value }) => {
      if (!value || this.picked) return;
      this.showShots(value.bulletNum);
      this.startNextGuide();
    });
    if (this.bgGuideNode2.active)
      this.count(PICKS, this.autoLabel, '秒后自动领取', () => this.onClickOpen(this.selectItems[0]!));
  }

  override start() {
    this.startNextGuide();
  }

  onClickOpen(envelope: Node) {
    this.node.stopAction(this.countdown);
    this.bgGuideNode2.active = this.fingerNode.active = false;
    if (this.picked) return;
    if (!this.isFull) {
      showTips('未完成任务');
      return;
    }
    this.picked = envelope;
    ask(this, FishInfo, 'backDoHongbaoInfo', () => FishInfo.sendDoHongbaoInfo(), {
      seconds: PATIENCE,
      onAnswer: (answer) => this.onAnswer(answer),
      onNoAnswer: () => this.p_finish(),
    });
    this.play(envelope);
  }

  override onClickClose() {
    const { answer, isGuide } = this;
    const room = FishManager.gameLayer;
    this.p_finish();
    if (!answer || !room) return;
    if (answer.redNum > 1) showFastReward(room);
    if (!isGuide) room.voucherHint.setFewHongBaoNumTip(answer.num < FEW_VOUCHERS);
  }

  onClickHongBaoFanBei() {
    openPrefab('HongBaoFanBeiLayer');
    this.p_finish();
  }

  override onDestroy() {
    this.p_finish();
  }

  private showShots(shots: number) {
    this.usePao = shots;
    this.m_showLabel.text = FormatNumToString(shots);
  }
  private get isFull() {
    return this.usePao > 0 && this.usePao >= game.PaoCount;
  }

  private play(envelope: Node) {
    for (const item of this.selectItems) {
      item.stopAllActions();
      Object.assign(item, { angle: 0, color: 0x8080a0 });
    }
    envelope.active = false;
    const { hongbaoOpenAnimNode: opening } = this;
    opening.part('closed')!.getComponent(Sprite)!.path = envelope.getComponent(Sprite)!.path;
    opening.part('pocket')!.getComponent(Sprite)!.path = pocketOf(this.numberOf(envelope));
    opening.node.active = this.m_guang.active = true;
    opening.onComplete = (clip) => {
      if (clip === 'opens') this.reveal();
      // The envelope rocks until the server has said what is in it.
      else opening.setAnimation(0, this.answer ? 'opens' : 'rocks');
    };
    opening.onEvent = () => {
      showFor(this.animLabelContent, 1.9);
      opening.node.addChild(createParticle('effs/eff_1_10_ani/eff_1_10_hb_lizi'), -1);
    };
    opening.setAnimation(0, 'eff_1_10_ani01');
    AudioManager.playEffect('audio/red_open');
  }

  private numberOf(envelope: Node) {
    return this.selectItems.indexOf(envelope) + 1;
  }

  private onAnswer(answer: Opened) {
    // The envelope's bar has shown the error.
    if (answer.code !== 0) {
      this.p_finish();
      return;
    }
    this.answer = answer;
    this.m_Numlabel.text = answer.num;
  }

  /** Opens the other envelopes. */
  private reveal() {
    const { answer, picked } = this;
    if (!answer || !picked) return;
    this.scheduleOnce(() => {
      this.showAll(answer, picked);
      this.hongbaofanbeiNode.active = answer.redNum > 1;
    }, REVEAL);
    this.scheduleOnce(() => {
      this.count(CLOSES, this.m_TimeLabel, 'S后自动关闭', () => this.p_finish());
    }, REVEAL + SETTLE);
  }

  /** Moves the picked envelope back to its place and turns the others over. */
  private showAll({ num, nums }: Opened, picked: Node) {
    const { node: opening } = this.hongbaoOpenAnimNode;
    opening.active = this.m_guang.active = this.animLabelContent.active = false;
    const missed = [...nums];
    const won = missed.indexOf(num);
    if (won >= 0) missed.splice(won, 1);
    for (const item of this.selectItems.filter((one) => one !== picked)) {
      item.active = false;
      const other = openedEnvelope(this.numberOf(item), missed.shift() ?? 0, false).setPosition(item.x, item.y);
      this.m_mianbanNode.addChild(other).runAction(turnOver(other.scaleX));
    }
    const own = openedEnvelope(this.numberOf(picked), num, true);
    const { x, y } = picked;
    const back = to(0.35, { x, y, scale: own.scale }, cubicOut);
    own.scale = opening.scale;
    this.m_mianbanNode.addChild(own.setPosition(opening.x, opening.y)).runAction(back);
  }

  /** Shows a countdown in a label, then calls `done`. */
  private count(seconds: number, label: Label, words: string, done: () => void) {
    this.node.stopAction(this.countdown);
    const show = (left: number) => {
      label.text = `${left}${words}`;
    };
    this.countdown = countDownAwake(this.node, seconds, show, done);
  }

  /** Lets the tutorial point at the first envelope, even if it is still one step behind. */
  private startNextGuide() {
    if (!this.isFull || !FishManager.gameLayer?.guide.awaitsEnvelope) return;
    this.isGuide = true;
    const again = { textPos: [220, 240], fingerPos: [80, -90] } satisfies Partial<GuideStep>;
    GuideManager.showGuideLayer('clickHongbaoBtn', this.node, this.selectItems[0], { again });
  }
}

import { AudioManager } from '~/common/audio/AudioManager';
import type { SlotPanel } from '~/common/widget/SlotPanel';
import { sequence, to } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { flare } from '../../effects/flare';
import { playOnce } from '../../effects/playOnce';
import type { Banners } from '../../room/Banners';

/** The multiple that the god of wealth has paid, and the coins won. */
interface Win {
  fishMulti: number;
  fishScore: number;
}

/** The opacity of running digits. */
const BLUR = 130;
/** Seconds from the stop of the last reel until the coins are shown. */
const REST = 1.5;

/** The slot machine of the god of wealth. Its three reels stop one by one, from the right, on the multiple's last digits. */
export class RicherWinLayer extends Component {
  machine!: Node;
  /** From left to right. */
  reels: SlotPanel[] = [];
  private stopped = 0;
  /** Stops the music of the running reels. */
  private stopMusic = () => {};

  backLottery({ fishMulti, fishScore }: Win, banners?: Banners) {
    this.stopMusic = AudioManager.playLoop('audio/mammon_success');
    this.atEnd(this.stopMusic);
    for (const [index, reel] of this.reels.entries()) {
      const place = this.reels.length - 1 - index;
      reel.turn_lap_n = place + 1;
      reel.node.opacity = BLUR;
      reel.rebound_finish_cb_os = [() => this.lotterySingleEnd(reel, () => this.showRewardPrompt(fishScore, banners))];
      reel.startScroll(Math.floor(fishMulti / 10 ** place) % 10);
    }
  }

  /** Lights the window of a reel that has stopped. After the last one, the whole machine jumps. */
  private lotterySingleEnd(reel: SlotPanel, onRest: () => void) {
    const { machine } = this;
    const window = reel.node.parent!;
    reel.node.opacity = 255;
    window.getChild('light')!.active = true;
    machine.addChild(flare(0.9, { x: window.x + 92, y: 94 }));
    if (++this.stopped < this.reels.length) {
      AudioManager.playEffect('audio/lotterySelect');
      return;
    }
    this.stopMusic();
    AudioManager.playEffect('audio/win_big');
    const { scale } = machine;
    machine.runAction(sequence(to(0.1, { scale: 1.12 * scale }), to(0.2, { scale })));
    this.node.addChild(playOnce('fishing/reward/coins', 'idle')).y = 300;
    this.scheduleOnce(onRest, REST);
  }

  private showRewardPrompt(won: number, banners?: Banners) {
    banners?.celebrate(won, 'hall/richerRankHD/anim/plane_0115', 'fly', { x: 0, y: -20 });
    this.node.destroy();
  }
}

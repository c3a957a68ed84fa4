import { AudioManager } from '~/common/audio/AudioManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import type { CMD_FISH } from '~/common/define/CMD_FISH';
import type { Received } from '~/common/net/commands';
import { random } from '~/common/tool/random';
import { sprite } from '~/common/widget/kit';
import { by, cubicOut, remove, sequence, sineIn, to, together, wait } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { view } from '~/engine/view';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { winPill } from '../../effects/winPill';
import { openNet } from '../../fire/net';
import { SeatGame } from '../../room/SeatGame';
import type { CoinCount } from '../../seat/CoinCount';
import type { fish } from '../../world/fish';
import { Striker } from '../Striker';

/** The phoenix turns this many pixels above and below the screen. */
const OUTSIDE = 350;
/** Up, down and up again. */
const PASSES = 3;
/** The flight ends this many seconds before its time is up. */
const MARGIN = 0.5;
const SHORTEST_PASS = 1;
/** Seconds after which the phoenix hits the same target again. */
const COLD = 1;

const GLOW = 0xff5a2c;
/** Pixels from the bird to the fire behind it. */
const WAKE = 640;
/** Seconds from one falling feather to the next. */
const FEATHER_PERIOD = 0.12;

type Flight = Received<typeof CMD_FISH.PHONEIX_STATUS>;

/** A phoenix of any seat. It crosses the whole screen three times and hits the targets that it touches. */
export class PhoneixNode extends SeatGame {
  bird!: Skeleton;
  /** Pixels from the middle of the screen to the points where it turns. */
  private readonly turn = view.height / 2 + OUTSIDE;
  /** The coins that the own phoenix has won so far. */
  liveSelfNode!: Node;
  liveSelfLabel!: CoinCount;
  private flight!: Flight;
  private body!: Striker;
  private wake?: Node;
  private speed = 0;
  /** The number of the current pass, from 0. */
  private round = 0;
  /** The hits that are left. Each pass adds some, and keeps those that the last one has not used. */
  private budget = 0;
  private won = 0;

  /** Takes the message that starts the flight. */
  init(flight: Flight) {
    this.flight = flight;
  }

  protected begin() {
    const { bird, isOwn, flight } = this;
    this.speed = (2 * this.turn) / Math.max(SHORTEST_PASS, (flight.lastTime - MARGIN) / PASSES);
    const { width, height } = bird.node;
    this.body = new Striker({ kind: 'box', width, height }, COLD, (target) => this.hitPlane(target));
    bird.node.addComponent(this.body);
    bird.node.y = -this.turn;
    this.liveSelfNode.active = false;
    if (isOwn) this.setAlight();
    else bird.node.opacity = 128;
    this.beginRound();

    this.pause({ reason: '技能使用中，无法移动！' });
    this.expect(flight.lastTime);
    this.receive('PhoneixStartInfo', ({ status }) => status || this.resume());
    // After a sleep, the win may be paid while the bird still flies.
    this.receive('PhoneixFinishInfo', () => this.end());
    const show = isOwn ? this.showOwnTotal() : this.showTotal();
    this.listen('PHONEIX_KILLED', ({ catchInfo }) => {
      if (catchInfo.chairID !== this.chairID || !this.takes(catchInfo)) return;
      this.won += catchInfo.fishScore;
      show(this.won);
    });
  }

  override update(dt: number) {
    if (this.round < PASSES) this.fly(dt);
  }

  // The flight

  private get isRising() {
    return this.round % 2 === 0;
  }

  private fly(dt: number) {
    const { bird, wake, speed, isRising } = this;
    const side = isRising ? 1 : -1;
    bird.node.y += side * speed * dt;
    if (wake) wake.y = bird.node.y - side * WAKE;
    if (side * bird.node.y < this.turn) return;
    this.round++;
    if (this.round < PASSES) this.beginRound();
    else bird.node.active = false;
  }

  private beginRound() {
    const { flight, round, bird, wake, isRising } = this;
    this.budget += [flight.bulletNum1, flight.bulletNum2, flight.bulletNum3][round]!;
    this.body.enabled = this.budget > 0;
    bird.node.angle = isRising ? 0 : 180;
    if (wake) wake.angle = bird.node.angle;
    AudioManager.playEffect('audio/phoneixVoice');
  }

  private hitPlane(target: fish) {
    this.budget--;
    this.body.enabled = this.budget > 0;
    const { effectAnim2 } = this.room;
    openNet('hall/skins/skin_4/skinsp', { parent: effectAnim2, ...effectAnim2.toLocal(target.getFishPos()) });
    if (this.isOwn) FishInfo.sendPhoneixCatch(this.chairID, this.round, [target._fishID]);
  }

  // The coins won so far

  private showOwnTotal() {
    const { liveSelfNode, liveSelfLabel } = this;
    liveSelfLabel.show(0);
    return (won: number) => {
      liveSelfNode.active = true;
      liveSelfLabel.show(won);
      AudioManager.playEffect('audio/phoneixCoins');
    };
  }

  private showTotal() {
    const pill = winPill('hall/skins/skin_4/skin_skill');
    pill.active = false;
    this.put(pill, this.room.seats.totals);
    return (won: number) => {
      pill.active = true;
      pill.label.text = won;
    };
  }

  // Effects for its player only

  /** Lets fire shoot up the middle of the screen. The bird rises from it, with flames behind it, and loses feathers. */
  private setAlight() {
    const { bottomLayer, effectAnim } = this.room;
    const { height } = view;
    this.light(GLOW, () => ({ x: 0, y: 0 }));
    this.shake(0.5);
    this.wake = this.put(sprite('fishing/phoenix/wake', { scale: 1.1, y: -this.turn - WAKE }).node, bottomLayer);
    const shaft = sprite(
      'fishing/light/column',
      { y: -height / 2, anchorY: 0.04, scale: 2.2, color: 0xff7a3c },
      { additive: true },
    ).node;
    shaft.scaleY = 0;
    shaft.runAction(sequence(to(0.35, { scaleY: 2.2 }, cubicOut), wait(0.9), to(0.8, { opacity: 0 }), remove()));
    this.put(shaft, bottomLayer);
    const flare = sprite('fishing/light/flare', { y: -height / 2 + 260, scale: 0.4 }, { additive: true }).node;
    flare.runAction(
      sequence(to(0.3, { scale: 2.4 }, cubicOut), wait(0.3), to(0.7, { opacity: 0, scale: 1.4 }), remove()),
    );
    this.put(flare, effectAnim);
    this.schedule(() => this.shed(effectAnim), FEATHER_PERIOD);
  }

  /** Drops a feather, which sinks and turns. */
  private shed(parent: Node) {
    const { y, active } = this.bird.node;
    if (!active) return;
    const place = { x: 500 * (random() - 0.5), y: y + 300 * (random() - 0.5), scale: 0.4 + 0.5 * random() };
    const feather = sprite('fishing/phoenix/feather', { ...place, angle: 360 * random() }).node;
    const sink = by(1.4, { x: 160 * (random() - 0.5), y: -260, angle: 300 * (random() - 0.5) });
    feather.runAction(sequence(together(sink, to(1.4, { opacity: 0 }, sineIn)), remove()));
    parent.addChild(feather);
  }
}

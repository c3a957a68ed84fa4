import { AudioManager } from '~/common/audio/AudioManager';
import { node, on, sprite } from '~/common/widget/kit';
import { always } from '~/engine/actions';
import type { Shape } from '~/engine/colliders';
import { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';
import type { fish } from '../../world/fish';
import { Striker } from '../Striker';
import { SKILL_MODE } from './supplies';

const FOLDER = 'fishing/supplyCrate';
/** Seconds after which a target that stays in the beam is hit again. */
const COLD = 0.25;

interface Kind {
  path: string;
  /** The animation at the muzzle while the beam fires. */
  cover?: string;
  /** Names of clips, without their endings "_in", "_keep" and "_out". */
  charge: string;
  core: string;
  chargeSound?: string;
  fireSound: string;
  shape: Shape;
  /** Makes the mark that shows where the beam will hit. */
  aim(): Node;
  color: number;
}

/** Pixels from the plane's middle to its nose, and from there to the end of the beam. */
const NOSE = 100;
const REACH = 2300;
const AIM_TILES = 9;

export const BEAMS: Record<number, Kind> = {
  [SKILL_MODE.LASER]: {
    path: `${FOLDER}/laser`,
    cover: `${FOLDER}/laser/muzzle`,
    charge: 'laser_ball',
    core: 'laser_core',
    chargeSound: 'audio/laser_power_storage',
    fireSound: 'audio/laser_emission',
    shape: { kind: 'box', width: 150, height: REACH, y: NOSE + REACH / 2 },
    aim: () =>
      node({}, ...Array.from({ length: AIM_TILES }, (_, i) => sprite(`${FOLDER}/laser/aim`, { y: 228 + 256 * i }))),
    color: 0x39b8ff,
  },
  [SKILL_MODE.BLACK_HOLE]: {
    path: `${FOLDER}/blackhole`,
    charge: 'blackhole',
    core: 'blackhole',
    fireSound: 'audio/black_hole',
    shape: { kind: 'circle', radius: 300 },
    aim: () => sprite(`${FOLDER}/blackhole/aim`).node,
    color: 0xa050ff,
  },
  [SKILL_MODE.BURN]: {
    path: `${FOLDER}/fire`,
    cover: `${FOLDER}/fire/muzzle`,
    charge: 'fire_ball',
    core: 'fire_core',
    chargeSound: 'audio/flame_energy_storage',
    fireSound: 'audio/flame_emission',
    shape: {
      kind: 'polygon',
      points: [
        { x: -46, y: 100 },
        { x: 46, y: 100 },
        { x: 290, y: 880 },
        { x: -290, y: 880 },
      ],
    },
    aim: () => sprite(`${FOLDER}/fire/aim`, { y: 570 }).node,
    color: 0xff7a1c,
  },
};

/** A laser, black hole or fire ball. It follows its plane, below the targets so that it hides none of them. */
export class Beam extends Node {
  private readonly light: Skeleton;
  private readonly cover: Skeleton | null;
  private readonly aim: Node;
  private readonly body: Striker;
  /** Stops the current sound. */
  private stopSound = () => {};

  constructor(
    private readonly kind: Kind,
    private readonly plane: Node,
    /** Other players' beams are paler, and have no mark for aiming. */
    private readonly isOwn: boolean,
    hit: (target: fish) => void,
  ) {
    super('beam');
    this.aim = this.addChild(kind.aim());
    this.aim.active = isOwn;
    this.light = on(new Skeleton(kind.path), { active: false });
    this.addChild(this.light.node);
    this.cover = kind.cover ? on(new Skeleton(kind.cover), { active: false }) : null;
    if (this.cover) this.addChild(this.cover.node);
    if (!isOwn) this.opacity = 140;
    this.body = this.addComponent(new Striker(kind.shape, COLD, hit));
    this.body.enabled = false;
    this.runAction(always(() => this.follow()));
  }

  charge() {
    const { charge, chargeSound } = this.kind;
    this.play(charge);
    if (!chargeSound) return;
    AudioManager.playEffect(chargeSound);
    this.stopSound = () => AudioManager.setStopEffect(chargeSound);
  }

  /** It can hit as soon as its first clip has ended. */
  fire() {
    const { kind, cover, light, isOwn } = this;
    this.aim.active = false;
    light.onComplete = (clip) => {
      if (clip === `${kind.core}_in`) this.body.enabled = true;
    };
    this.play(kind.core);
    if (cover) {
      cover.node.active = true;
      cover.setAnimation(0, 'idle', true);
    }
    this.stopSound();
    // Only the own beam keeps humming.
    if (isOwn) this.stopSound = AudioManager.playLoop(kind.fireSound);
    else AudioManager.playEffect(kind.fireSound);
  }

  /** Fades the beam out and destroys it. */
  goOut(onEnd = () => {}) {
    const { kind, cover, light } = this;
    this.stopSound();
    this.stopSound = () => {};
    this.body.enabled = false;
    this.aim.active = false;
    if (cover) cover.node.active = false;
    const end = () => {
      this.destroy();
      onEnd();
    };
    // A beam that never fired has no clip that could end.
    if (!light.node.active) return end();
    light.onComplete = end;
    light.setAnimation(0, `${kind.core}_out`);
  }

  private play(clips: string) {
    this.light.node.active = true;
    this.light.setAnimation(0, `${clips}_in`);
    this.light.addAnimation(0, `${clips}_keep`, true);
  }

  private follow() {
    const { x, y } = this.parent!.toLocal(this.plane.toWorld());
    this.setPosition(x, y);
  }

  protected override onDestroy() {
    this.stopSound();
  }
}

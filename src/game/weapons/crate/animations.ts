/*
 * Describes in code how the crate weapons look: the slot machine, the beams with their phases in,
 * keep and out, and the rocket and burst of the bomb. Pieces create the nodes, moves set their
 * properties from the time within a clip, and each clip combines moves for the pieces under a name
 * that is passed to setAnimation. The slot machine's clips carry the number of the weapon, so the
 * order of WEAPONS must match SKILL_MODE.
 */
import { node, sprite } from '~/common/widget/kit';
import {
  animation,
  beat,
  clip,
  fade,
  flyOut,
  keys,
  type Move,
  out,
  type Piece,
  pop,
  rays,
  single,
  spin,
  still,
  swarm,
} from '~/common/widget/motion';
import { cubicOut, sineInOut, sineOut } from '~/engine/actions';
import { clamp } from '~/engine/clamp';
import type { AnimationSpec } from '~/engine/widgets/skeleton';

const FOLDER = 'fishing/supplyCrate';

// The slot machine that draws the weapon

/** The index of a weapon is its number minus 1: laser, black hole, fire ball, red-envelope bomb. */
const WEAPONS = ['jg', 'hd', 'hy', 'zd'];
/**
 * Pixels between the middles of neighbouring pictures. The window reaches 120 from its middle, so
 * at rest the neighbours' middles lie outside it, and clipping cuts them off.
 */
const APART = 230;
const slot: Piece = () => {
  const reel = node({ width: 300, height: 240 }, ...WEAPONS.map((name) => sprite(`${FOLDER}/${name}`)));
  reel.clips = true;
  return reel;
};
/** Eight pictures roll down, more and more slowly, until the weapon is in the window. */
const rolling =
  (weapon: number): Move =>
  (_, time, reel) => {
    // The reel stands still for 0.3 seconds, then rolls for 1.2 and rests from 1.5 on.
    const passed = clamp((time - 0.3) / 1.2, 0, 1);
    // Eight pictures are two whole turns of the four, so the reel starts and ends at the same
    // weapon.
    const at = weapon + 8 * cubicOut(passed);
    for (const [index, one] of reel.children.entries()) {
      // The place runs from 0 up to 4, and 2 is the window. The second remainder is needed because
      // % keeps the sign of a negative number. For weapon 2 at the end, at is 10: index 2 gives -6
      // % 4 = -2, then 2, so y is 0. A picture that passes place 0 jumps from -460 to 460, far
      // outside the window.
      const place = (((index - at + 2) % 4) + 4) % 4;
      one.y = (place - 2) * APART;
    }
  };
/**
 * Makes idle1 to idle4. The weapon can be aimed when its clip of 2.4 seconds completes, so a
 * change of this length also moves the start of aiming and the bomb's launch.
 */
const draws = WEAPONS.map((_, index) => {
  const reel = [rolling(index), beat(1.2, 0.4, 1.5, 1)];
  return [`idle${index + 1}`, clip(2.4, { all: [pop(), out(2.2)], rays: still, back: still, reel, frame: still })];
});

// The beams. The plane's middle is the origin; they begin at its nose

const NOSE = 100;
/**
 * The height of one tile, and therefore the distance after which the beam's pattern repeats.
 */
const TILE = 256;
/** Long enough to reach beyond the screen from any position of the plane. */
const TILES = 10;
/**
 * The tiles sit in a node of their own inside the clipped column, so that the pattern can run
 * while the beam's ends stay in place.
 */
const beam: Piece = () => {
  const tiles = Array.from({ length: TILES }, (_, index) =>
    sprite(`${FOLDER}/laser/beam`, { y: (index + 0.5) * TILE, anchorY: 0.5 }),
  );
  // The column is one tile shorter than the stack, 2304 against 2560 pixels. The spare tile fills
  // the upper end while the stack is shifted down by up to 256.
  const column = node({ width: 240, height: (TILES - 1) * TILE, anchorY: 0, y: NOSE }, node({}, ...tiles));
  column.clips = true;
  return column;
};
const running: Move = (_, time, column) => {
  // Shifts the stack from -256 to 0 in 0.28 seconds and starts again; at 0.14 it is at -128. The
  // jump back is one whole tile, so it can't be seen. The clip laser_core_keep lasts just as long,
  // which lets it repeat without a break.
  column.children[0]!.y = -TILE + TILE * ((time / 0.28) % 1);
};

const charging = keys([0, { scale: 0 }], [0.4, { scale: 1 }, cubicOut]);
/** The light that covers the start of a beam. The fire ball has the same one in gold. */
const muzzle = (color = 0xffffff) => {
  const light: Piece = () => {
    // With the default white the picture is neither greyed nor tinted; another colour does both.
    const shown = sprite(`${FOLDER}/laser/muzzle`, { y: 110, color });
    shown.grey = color !== 0xffffff;
    return shown.node;
  };
  return animation({ light }, { idle: clip(0.3, { light: beat(1.1, 0.3) }) });
};

/** A flame that can grow from the plane's nose. */
const flame = (name: string) => single(`${FOLDER}/fire/${name}`, 0, 90, { anchorY: 0 });
/**
 * Flames are anchored at their lower edge, so scaling from 0 makes them grow out of the nose and
 * not from their middle.
 */
const growing = keys([0, { scale: 0 }], [0.35, { scale: 1 }, cubicOut]);

/** The weapons of the supply crate. */
export const crate: Record<string, AnimationSpec> = {
  [`${FOLDER}/slot`]: animation(
    { rays: rays(), back: single(`${FOLDER}/slot/back`), reel: slot, frame: single(`${FOLDER}/slot/frame`) },
    Object.fromEntries(draws),
  ),

  [`${FOLDER}/laser`]: animation(
    { beam, ball: single(`${FOLDER}/laser/ball`, 0, 130) },
    {
      laser_ball_in: clip(0.4, { ball: charging }),
      laser_ball_keep: clip(0.6, { ball: [spin(2), beat(1.08, 0.6)] }),
      laser_core_in: clip(0.3, { beam: [running, keys([0, { scaleX: 0 }], [0.3, { scaleX: 1 }, cubicOut])] }),
      laser_core_keep: clip(0.28, { beam: running }),
      laser_core_out: clip(0.3, { beam: [running, keys([0, { scaleX: 1 }], [0.3, { scaleX: 0 }])] }),
    },
  ),
  [`${FOLDER}/laser/muzzle`]: muzzle(),

  [`${FOLDER}/blackhole`]: animation(
    { disc: single(`${FOLDER}/blackhole/disc`), core: single(`${FOLDER}/blackhole/core`) },
    {
      blackhole_in: clip(0.6, {
        all: keys([0, { scale: 0, angle: 180 }], [0.6, { scale: 1, angle: 0 }, sineOut]),
        disc: spin(3),
        core: still,
      }),
      blackhole_keep: clip(3, { disc: spin(3), core: beat(1.04, 1) }),
      blackhole_out: clip(0.5, { all: keys([0, {}], [0.5, { scale: 0 }, sineInOut]), disc: spin(3), core: still }),
    },
  ),

  [`${FOLDER}/fire`]: animation(
    { flame: flame('flame'), core: flame('core'), ball: single(`${FOLDER}/fire/ball`, 0, 130) },
    {
      fire_ball_in: clip(0.4, { ball: charging }),
      fire_ball_keep: clip(0.6, { ball: beat(1.08, 0.6) }),
      fire_core_in: clip(0.35, { flame: growing, core: growing }),
      fire_core_keep: clip(0.3, {
        flame: keys([0, { scaleX: 0.95 }], [0.15, { scaleX: 1.05 }, sineInOut], [0.3, { scaleX: 0.95 }, sineInOut]),
        core: keys([0, { scaleY: 1.06 }], [0.15, { scaleY: 0.92 }, sineInOut], [0.3, { scaleY: 1.06 }, sineInOut]),
      }),
      fire_core_out: clip(0.35, { flame: fade(0, 0.35), core: fade(0, 0.35) }),
    },
  ),
  [`${FOLDER}/fire/muzzle`]: muzzle(0xffb01c),

  'fishing/hongbao/rocket': animation(
    { flame: single('fishing/hongbao/flame', 0, -140, { anchorY: 1 }), rocket: single('fishing/hongbao/rocket') },
    {
      idle: clip(0.16, {
        flame: keys([0, { scaleY: 0.8 }], [0.08, { scaleY: 1.1 }], [0.16, { scaleY: 0.8 }]),
        rocket: still,
      }),
    },
  ),
  [`${FOLDER}/redbag`]: animation(
    {
      ring: single('effs/eff_1_13_ani/eff_1_13_a/ring'),
      burst: single(`${FOLDER}/redbag/burst`),
      envelopes: swarm(12, 'hall/goods/1003'),
    },
    {
      explode: clip(1, {
        ring: [keys([0, { scale: 0.2 }], [0.8, { scale: 2.4 }, cubicOut]), fade(0.4, 0.8)],
        burst: [keys([0, { scale: 0.1, angle: 0 }], [0.25, { scale: 1.3, angle: 20 }, cubicOut]), fade(0.7, 1)],
        envelopes: [flyOut(500, 0.9, 0.1), fade(0.7, 1)],
      }),
    },
  ),
};

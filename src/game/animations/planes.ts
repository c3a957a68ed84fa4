import { FishType } from '~/common/define/targets';
import { money } from '~/common/widget/look';
import {
  animation,
  appear,
  beat,
  clip,
  drop,
  each,
  fade,
  group,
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
  sway,
  words,
} from '~/common/widget/motion';
import { cubicOut, sineIn, sineInOut, sineOut } from '~/engine/actions';
import type { AnimationSpec, Skeleton } from '~/engine/widgets/skeleton';
import { fishTypes, targetPicture } from '../world/fishTypes';

/** Every target bobs, tilts and breathes a little. */
const ROUND = 1.2;
const hovering = [sway(ROUND, { y: 4, angle: 1.5 }), beat(1.03, ROUND)];
/** Makes whole turns in each round, so that the next round goes on evenly. */
const whirling = each((one, time) => {
  one.angle = -((360 * 4 * time) / ROUND);
});
/** Seen from its edge, a propeller is a line that grows and shrinks. */
const flashing = each((one, time, turn) => {
  one.scaleX = one.scaleY * Math.cos(Math.PI * (6 * (time / ROUND) + turn));
});
/** Seen from above, wings that beat are now wider, now narrower. */
const flapping: Move = (pose, time) => {
  pose.scaleX *= 0.91 + 0.09 * Math.cos((4 * Math.PI * time) / ROUND);
};
const fly = clip(ROUND, { plane: hovering, rotors: [...hovering, whirling], blades: [...hovering, flashing] });
const flap = clip(ROUND, { plane: [...hovering, flapping] });

/** Shot down: it tumbles away behind the burst. */
const die = clip(0.35, {
  plane: keys([0, {}], [0.08, { scale: 1.12 }], [0.35, { scale: 0.4, angle: 30, opacity: 0 }, sineIn]),
});

/** Types whose wings beat. */
const WINGED = [6, 16, 19, 20, 26, 30, 31, 32, 33, 42];
/** Where propellers turn on a target's picture, mirrored on its other side: x, y, and the radius. */
const ROTORS: Record<number, [x: number, y: number, radius: number][]> = {
  2: [[40, 3, 16]],
  5: [
    [33, 33, 19],
    [33, -33, 19],
  ],
  11: [[0, -2, 68]],
  13: [
    [62, -53, 12],
    [61, 55, 12],
  ],
  29: [[153, 17, 36]],
};
/** The same for those that are seen from their edge: x, y, and the width. */
const BLADES: Record<number, [x: number, y: number, width: number][]> = {
  7: [[0, -48, 56]],
  14: [[74, -30, 44]],
  15: [
    [37, -49, 42],
    [70, -38, 38],
  ],
};
const onBothSides = (path: string, places: [x: number, y: number, size: number][], natural: number): Piece =>
  group(
    {},
    ...places.flatMap(([x, y, size]) =>
      (x ? [x, -x] : [0]).map((side) => single(path, side, y, { scale: size / natural })),
    ),
  );

const targets: Record<string, AnimationSpec> = {};
for (const type of fishTypes) {
  const path = targetPicture(type);
  const rotors = ROTORS[type];
  const blades = BLADES[type];
  const pieces = {
    plane: single(path),
    ...(rotors && { rotors: onBothSides('eff_planes/rotor', rotors, 50) }),
    ...(blades && { blades: onBothSides('eff_planes/blade', blades, 60) }),
  };
  targets[path] = animation(pieces, { fly: WINGED.includes(type) ? flap : fly, die });
}

targets[targetPicture(FishType.FISH_METEOR)] = animation(
  { ground: single('eff_planes/plane_0113/ground'), plane: single('eff_planes/plane_0113') },
  { fly, die, yunshi01_hd: clip(1, { ground: [spin(10), beat(1.05, 1)] }) },
  [320, 334],
);
targets[targetPicture(FishType.FISH_MONEYTREE)] = animation(
  { plane: single('eff_planes/plane_0114'), coins: swarm(3, 'fishing/game/coin') },
  {
    fly,
    die,
    hurt: clip(0.3, {
      plane: keys([0, {}], [0.1, { scaleX: 0.92, scaleY: 1.06 }, sineOut], [0.3, { scale: 1 }, sineInOut]),
      coins: drop(60, -60, 0.3),
    }),
  },
);

/** The glow behind a seat's plane while a skill runs. */
export const BOOST = { berserk: 0xff5a3c, scatter: 0xb45cff, lock: 0x39b8ff };
export function tintBoost(plane: Skeleton, skill: keyof typeof BOOST) {
  const glow = plane.part('boost')?.children[0];
  if (glow) glow.color = BOOST[skill];
}

/** A shot's net: it opens and fades. */
const net = keys([0, { scale: 0.3 }], [0.15, { scale: 1 }, cubicOut], [0.35, { opacity: 0 }]);
const NETS = [1, 1, 3, 2, 3];
const skins = Object.fromEntries(
  NETS.map((number, index) => {
    const path = `hall/skins/skin_${index + 1}`;
    const skin = animation(
      {
        boost: group({}, single('hall/skins/boost')),
        skin: single(`${path}/skin`),
        net: single(`feiji/game/net/${number}`),
      },
      {
        idle1: clip(1, { skin: sway(1, { y: 3 }) }),
        transform1_2: clip(0.4, { boost: pop(), skin: beat(1.12, 0.4) }),
        idle2: clip(0.6, { boost: beat(1.05, 0.6), skin: still }),
        transform2_1: clip(0.4, { boost: fade(0, 0.4), skin: still }),
        explode: clip(0.35, { net }),
        // On show in the hall
        skin_ani: clip(2.4, { skin: sway(2.4, { y: 8, angle: 1.5 }) }),
      },
    );
    return [`${path}/skinsp`, skin];
  }),
);

const falling = keys(
  [0, { y: 120 }],
  [0.22, { y: 0 }, sineIn],
  [0.34, { y: 40 }, sineOut],
  [0.46, { y: 0 }, sineIn],
  [0.53, { y: 12 }, sineOut],
  [0.6, { y: 0 }, sineIn],
);
const turning = keys([0, {}], [0.3, { scaleX: -1 }, sineInOut], [0.6, { scaleX: 1 }, sineInOut]);
const coin = (path: string, color: string) =>
  animation(
    { coin: single(path) },
    { [`eff_coin_${color}02`]: clip(0.6, { coin: falling }), [`eff_coin_${color}01`]: clip(0.6, { coin: turning }) },
  );

/** A ring that rises around a plane and fades. */
const rising = (at: number) =>
  keys([at, { y: -100, opacity: 0 }], [at + 0.1, { opacity: 1 }], [at + 0.8, { y: 120, opacity: 0 }]);

/** Targets, the seats' planes, and what happens on them. */
export const planes: Record<string, AnimationSpec> = {
  ...targets,
  'hall/richerRankHD/anim/plane_0115': animation(
    { plane: single('eff_planes/plane_0115', 0, 0, { scale: 0.8 }) },
    { fly },
  ),

  ...skins,
  'hall/skins/skin_5/skinsp_child': animation(
    { net: single('feiji/game/net/3', 0, 0, { scale: 0.7 }) },
    { explode: clip(0.35, { net }) },
  ),

  // The mark on a locked target
  'effs/eff_1_7_ani/eff_1_7_a': animation(
    { aim: single('feiji/game/aim') },
    {
      eff_1_7_a_ani: clip(0.35, {
        aim: [keys([0, { scale: 2, angle: 90 }], [0.35, { scale: 1, angle: 0 }, cubicOut]), appear(0, 0.35)],
      }),
      eff_1_7_a_ani2: clip(4, { aim: [spin(4), beat(1.06, 0.8)] }),
    },
  ),
  'effs/eff_1_16_ani/eff_1_16': animation(
    { fire: single('effs/explosion'), flash: single('fishing/light/flare') },
    {
      eff_1_16_ani: clip(0.5, {
        flash: [keys([0, { scale: 0.3 }], [0.1, { scale: 0.9 }], [0.25, { scale: 1.1 }]), fade(0.08, 0.25)],
        fire: keys([0, { scale: 0.3 }], [0.12, { scale: 1 }], [0.5, { scale: 1.2, opacity: 0 }]),
      }),
    },
  ),
  // Over the plane of a seat that plays a game of its own
  'effs/eff_s_gaming/eff_s_gaming': animation(
    { bubble: single('effs/eff_s_gaming/eff_s_gaming/bubble', 0, 51) },
    { idle: clip(1, { bubble: sway(1, { y: 6, angle: 3 }) }) },
  ),

  // A level-up: around the plane, and the badge with the new level
  'effs/eff_1_11_ani/eff_1_11': animation(
    {
      ring: single('effs/eff_1_11_ani/eff_1_11/ring'),
      ring2: single('effs/eff_1_11_ani/eff_1_11/ring'),
      arrow: single('effs/eff_1_11_ani/eff_1_11/arrow'),
    },
    {
      eff_1_11_ani: clip(1.2, {
        ring: rising(0),
        ring2: rising(0.3),
        arrow: [pop(), keys([0.3, {}], [1.1, { y: 140 }, sineOut]), fade(0.8, 1.1)],
      }),
    },
  ),
  'fishing/upgrade': animation(
    { rays: rays(420), badge: single('fishing/upgrade/badge'), number: words('', money(74), 0, -12) },
    {
      idle: clip(1.9, {
        all: [pop(0.1), out(1.7)],
        rays: still,
        badge: still,
        number: [appear(0.75, 0.95), fade(1.55, 1.56)],
      }),
    },
  ),

  'fishing/game/coin': coin('fishing/game/coin', 'golden'),
  'fishing/game/coin_silver': coin('fishing/game/coin_silver', 'silver'),
};

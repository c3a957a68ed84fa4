/*
 * Describes the effects that lie over the whole room, from click rings and explosions to frost,
 * banners and praise, as a table of animations by path. An entry pairs named pieces with clips,
 * and a clip refers to its pieces by those same names, so a renamed piece must be renamed in its
 * clips too. Pieces that need more than one picture are built by the functions at the top, from
 * the size of the view. The banners of special targets are collected in a loop first, because the
 * table copies them in when it is created.
 */
import { scattered } from '~/common/tool/random';
import { drawing, sheet, sprite } from '~/common/widget/kit';
import { box, gradient, money } from '~/common/widget/look';
import {
  animation,
  appear,
  clip,
  each,
  fade,
  flyOut,
  fountain,
  frame,
  glow,
  group,
  keys,
  type Move,
  out,
  type Piece,
  pop,
  single,
  spin,
  still,
  swarm,
  twins,
  words,
} from '~/common/widget/motion';
import { backOut, cubicOut, sineIn, sineInOut, sineOut } from '~/engine/actions';
import type { TextStyle } from '~/engine/text';
import { BESIDE, BEYOND, view } from '~/engine/view';
import type { AnimationSpec, Clip } from '~/engine/widgets/skeleton';
import { targetPicture } from '../world/fishTypes';
import { specialTargets } from '../world/specialTargets';

/** Electricity never stands still. */
const FLICKER = 0.07;
/**
 * The number of the step, not the time, goes to `scattered`, so its argument changes once in 0.07
 * seconds and the spark jumps instead of gliding: 0.1 seconds is step 1. Scales are multiplied and
 * the angle is added, so what other moves did to the pose is kept. Luck of 0 gives 0.9 of the
 * size, luck of 1 gives 1.1.
 */
const flickering: Move = (pose, time) => {
  const luck = scattered(Math.floor(time / FLICKER));
  pose.angle += 360 * luck;
  pose.scaleX *= 0.9 + 0.2 * luck;
  pose.scaleY *= 0.9 + 0.2 * luck;
};
/**
 * Odd steps turn the picture upside down and even ones leave it, so at 0.1 seconds, step 1, the
 * bolt is mirrored. The opacity changes in the same steps and has 0.7 as its base.
 */
const flipping: Move = (pose, time) => {
  const step = Math.floor(time / FLICKER);
  pose.scaleY *= step % 2 ? -1 : 1;
  pose.opacity *= 0.7 + 0.3 * scattered(step);
};

/** White over the whole window, on the tallest phone, too. */
const flash: Piece = () => sheet('#ffffff');

/** Frost in one corner of the screen; the picture is drawn for the top left. What lies beyond is frozen over. */
const frost = (sideX: 1 | -1, sideY: 1 | -1): Piece => {
  // Everything below is worked out for the top left corner, where both sides are 1; the other
  // corners come from mirroring.
  const path = 'effs/eff_1_13_ani/eff_1_13_b/frost';
  // Wide enough to meet while it still grows.
  const [wide, high] = [view.width + BESIDE, BEYOND];
  return () => {
    // The anchor is the picture's own top left, pinned to the corner of the screen, so scaling
    // makes the frost grow inwards from there. For a side of -1 the position moves to the opposite
    // edge.
    const corner = { x: (-sideX * view.width) / 2, y: (sideY * view.height) / 2, anchorX: 0, anchorY: 1 };
    const { node } = sprite(path, corner);
    // Both overlap the picture by 2 pixels: at its soft edges a line would show.
    const ice = drawing(wide, high, [box(wide, high, 0, { fill: gradient([0, '#E8FBFF'], [1, '#9CDCFF']) })]).node;
    // Reaches from `BESIDE` left of the corner to the full width of the view, and upwards from 2
    // below the picture's top edge. The order -1 puts it behind the picture.
    node.addChild(ice.setPosition(wide / 2 - BESIDE, high / 2 - 2), -1);
    const side = drawing(BESIDE, view.height / 2, [box(BESIDE, view.height / 2, 0, { fill: '#9CDCFF' })]).node;
    // Covers the strip beside the screen from the corner down to the middle; the frost of the
    // corner below covers the other half.
    node.addChild(side.setPosition(2 - BESIDE / 2, -view.height / 4), -1);
    // The ice and the strip are children, so the negative scale mirrors them along with the
    // picture, and their places need no cases for each side.
    return Object.assign(node, { scaleX: sideX, scaleY: sideY });
  };
};
/**
 * In order: top left, top right, bottom left, bottom right. The keys become the names of the
 * pieces.
 */
const corners = { frost1: frost(1, 1), frost2: frost(-1, 1), frost3: frost(1, -1), frost4: frost(-1, -1) };
/**
 * Gives the same moves to all four corners, with the names taken from `corners`, so that pieces
 * and clips can't drift apart.
 */
const onCorners = (...moves: Move[]) => Object.fromEntries(Object.keys(corners).map((name) => [name, moves]));

/** Glows red around the whole screen. */
const redEdge: Piece = () => {
  // `BESIDE` is added on both sides, while `BEYOND` is the extra height in total, half above and
  // half below a centred node.
  const size = { width: view.width + 2 * BESIDE, height: view.height + BEYOND };
  // Without `stretch` the sprite would set the node to the picture's own size and the edge would
  // no longer follow the screen.
  return sprite('effs/eff_1_8_ani/eff_1_8/edge', { ...size, opacity: 150 }, { stretch: true }).node;
};

/**
 * Luck from 0 to 1 spreads the flakes over the middle 90% of the width, from -0.45 to 0.45 of it.
 * `turn` staggers the heights: 0 begins at 0.45 of the view's height, 0.5 at 0.1. All fall 60 a
 * second, about 550 in the 9.2 seconds of the clip, and rotate by 30 degrees a second.
 */
const snowing = each((one, time, turn, luck) => {
  one.setPosition((luck - 0.5) * view.width * 0.9, view.height * (0.45 - 0.7 * turn) - 60 * time);
  one.angle = 360 * luck + 30 * time;
});

// Banners across the screen

const onBanner = (outline: number, size = 80, color = 0xffffff): TextStyle => ({
  size,
  bold: true,
  color,
  outline: { width: 10, color: outline },
  shadow: 3,
});
/**
 * Made for clips of 3 seconds: the band unfolds in 0.2, and the empty key at 2.8 marks where it
 * begins to close. A clip of another length needs other times.
 */
const opening = keys([0, { scaleY: 0 }], [0.2, { scaleY: 1 }, cubicOut], [2.8, {}], [3, { scaleY: 0 }, sineIn]);
/**
 * Comes in from the left once the band is half open and is gone at 2.8, just when the band starts
 * to close, so nothing hangs over a folding band.
 */
const sliding = keys([0.1, { x: -900 }], [0.5, { x: 0 }, cubicOut], [2.6, {}], [2.8, { opacity: 0 }]);
/**
 * Starts at 0.5, when the sliding picture has arrived, and is gone with it at 2.8.
 */
const written = [pop(0.5), fade(2.7, 2.8)];

/**
 * Filled by the loop below and spread into the boss banner's entry, after its own pieces and
 * clips: a special clip named like one of those would replace it.
 */
const specialPieces: Record<string, Piece> = {};
const specialClips: Record<string, Clip> = {};
// `Object.entries` gives the types as strings, hence the `Number` before the picture is looked up.
for (const [type, { banner }] of Object.entries(specialTargets)) {
  if (!banner) continue;
  const { clip: name, scale } = banner;
  // The clip's name also names the picture's piece, so that the clip can move its own picture and
  // leave those of other targets out.
  specialPieces[name] = single(targetPicture(Number(type)), -204, 28, { scale });
  specialPieces[`${name}_words`] = words(banner.words, onBanner(0x2a1684, 76), 120, 30);
  // `special`, `level` and `lv` are not made here: they are pieces of the boss banner's entry,
  // shared by the clips of all special targets. The length of 3 matches the last key of `opening`.
  specialClips[name] = clip(3, {
    special: opening,
    [name]: sliding,
    [`${name}_words`]: written,
    level: written,
    lv: written,
  });
}

// Praise for a big kill

const PRAISE = { facaile: '发财了', shuangwaiwai: '爽歪歪', taibangle: '太棒了', zhuandale: '赚大了' };
/** Rocks twice to the left and to the right, each time a little too far. */
const rocking = keys(
  [0, {}],
  ...[0.25, 0.5, 0.75, 1, 1.25, 1.5, 1.75, 2].map((at, index): [number, { angle: number }, typeof backOut] => [
    at,
    { angle: [-10, 0, 10, 0][index % 4]! },
    backOut,
  ]),
);

/** What happens over the whole room. */
export const room: Record<string, AnimationSpec> = {
  'fishing/effect/click_effect': animation(
    { ring: single('fishing/effect/click_effect/ring') },
    { Animation1: clip(0.4, { ring: [keys([0, { scale: 0.3 }], [0.4, { scale: 1.1 }, cubicOut]), fade(0.2, 0.4)] }) },
  ),
  'fishing/effect/eff_baozha': animation(
    {
      ring: single('effs/eff_1_13_ani/eff_1_13_a/ring', 0, 0, {}, { additive: true }),
      fire: single('effs/explosion'),
    },
    {
      Animation1: clip(1, {
        ring: [keys([0, { scale: 0.2 }], [0.8, { scale: 2.4 }, cubicOut]), fade(0.4, 0.8)],
        fire: [keys([0, { scale: 0.4 }], [0.3, { scale: 2 }, cubicOut]), fade(0.6, 1)],
      }),
    },
  ),
  'fishing/fishEffect/eff_bingdong': animation(
    { ice: single('effs/ice'), flakes: swarm(8, 'effs/eff_1_13_ani/eff_1_13_b/flake', { scale: 0.4 }) },
    {
      eff_bingdong: clip(1, {
        ice: [pop(), keys([0, { angle: 30 }], [0.3, { angle: 0 }, sineOut]), fade(0.7, 1)],
        flakes: [flyOut(160, 0.7), fade(0.7, 1)],
      }),
    },
  ),
  'fishing/effect/shandian_dianji': animation(
    { spot: single('fishing/effect/shandian_dianji/spot', 0, 0, {}, { additive: true }) },
    { eff_dianji: clip(2.1, { spot: flickering }) },
  ),
  'fishing/effect/shandian': animation(
    { bolt: single('effs/lightning', 0, 0, {}, { additive: true }) },
    { eff_shandian: clip(2.1, { bolt: flipping }) },
  ),

  // The full-screen bomb's flash, and the freeze bomb's frost
  'effs/eff_1_13_ani/eff_1_13_a': animation(
    { white: flash, ring: single('effs/eff_1_13_ani/eff_1_13_a/ring') },
    {
      eff_1_13_a_ani: clip(0.9, {
        white: keys([0, { opacity: 0.9 }], [0.5, { opacity: 0 }]),
        ring: [keys([0, { scale: 0.2 }], [0.9, { scale: 4 }, sineOut]), fade(0.4, 0.9)],
      }),
    },
  ),
  'effs/eff_1_13_ani/eff_1_13_b': animation(
    { ...corners, flakes: swarm(10, 'effs/eff_1_13_ani/eff_1_13_b/flake', { scale: 0.6 }) },
    {
      eff_1_13_b_ani1: clip(0.8, onCorners(keys([0, { scale: 0.6 }], [0.8, { scale: 1 }, sineOut]), appear(0, 0.5))),
      eff_1_13_b_ani2: clip(9.2, {
        ...onCorners(fade(8.6, 9.2)),
        flakes: [snowing, appear(0, 0.5), fade(8.6, 9.2)],
      }),
    },
  ),

  'effs/eff_coins_common/coins_common': animation(
    {
      coins: swarm(40, [
        'fishing/game/coin',
        'effs/eff_coins_common/coins_common/tilt',
        'fishing/game/coin',
        'effs/eff_coins_common/coins_common/ingot',
      ]),
    },
    { idle: clip(2.2, { coins: fountain() }) },
  ),
  'effs/eff_planes_comming/eff_planes_comming': animation(
    {
      band: single('effs/eff_planes_comming/eff_planes_comming/band'),
      jets: group(
        {},
        single('effs/eff_planes_comming/eff_planes_comming/jet', 90, 0),
        single('effs/eff_planes_comming/eff_planes_comming/jet', -90, 76),
        single('effs/eff_planes_comming/eff_planes_comming/jet', -90, -76),
      ),
      words: words('机群来袭', onBanner(0x0f2c8c), 160, 0),
    },
    {
      idle: clip(3, {
        band: opening,
        jets: keys([0.2, { x: -900 }], [1.6, { x: 900 }, sineInOut]),
        words: written,
      }),
    },
  ),
  // `boss` is the picture of the boss that comes
  'effs/eff_1_8_ani/eff_1_8': animation(
    {
      edge: redEdge,
      band: single('effs/eff_1_8_ani/eff_1_8/band'),
      special: single('effs/eff_1_8_ani/eff_1_8/band_special'),
      lamp: twins('effs/eff_1_8_ani/eff_1_8/lamp', 390, 14),
      boss: frame(330, -170, 20),
      words: words('首领来袭', onBanner(0x74082a, 76, 0xfff3b0), 154, 0),
      level: single('feiji/game/seat/lv', 120, -62, { scale: 1.4 }),
      lv: words('Lv.???', onBanner(0x5a0f5e, 34), 120, -60),
      ...specialPieces,
    },
    {
      boss_red_bg: clip(0.8, { edge: glow(0.31, 0.8) }),
      eff_1_8_ani: clip(3, {
        band: opening,
        lamp: [opening, glow(0.4, 0.8)],
        boss: sliding,
        words: written,
      }),
      ...specialClips,
    },
  ),
  'effs/eff_plane_bingo/eff_plane_bingo': animation(
    {
      wheel: single('effs/eff_plane_bingo/eff_plane_bingo/wheel', 0, 76),
      board: single('effs/eff_plane_bingo/eff_plane_bingo/board'),
      plane: frame(140, 0, 239),
      score: words('', money(56), 0, -90),
      ...Object.fromEntries(
        Object.entries(PRAISE).map(([name, text]) => [name, words(text, onBanner(0x74082a, 86, 0xfff3b0), 0, 44)]),
      ),
    },
    Object.fromEntries(
      Object.keys(PRAISE).map((name) => [
        name,
        clip(2.4, {
          all: [pop(), out(2.2)],
          wheel: spin(6),
          board: still,
          plane: still,
          score: rocking,
          [name]: still,
        }),
      ]),
    ),
  ),
};

/*
 * Describes the red-envelope animations as data: the parts of each one, and clips that move them
 * over time. An envelope is picked, rocks while its contents are unknown, and then opens; the
 * doubling game adds chests, stars and results. The moves and part builders above the table are
 * shared, so a change to one can affect several clips. The code that plays a clip finds it by path
 * and name, so both must stay the same on either side.
 */
import {
  animation,
  appear,
  clip,
  fade,
  fountain,
  group,
  keys,
  type Move,
  pop,
  rays,
  shake,
  single,
  still,
  swarm,
  sway,
  twins,
} from '~/common/widget/motion';
import { cubicOut, sineIn, sineInOut, sineOut } from '~/engine/actions';
import type { AnimationSpec } from '~/engine/widgets/skeleton';

/**
 * Used for the pictures and also for the keys of the table, so a new folder renames the animations
 * too.
 */
const FOLDER = 'effs/eff_hb_double/eff_hb_double';

/** Seconds for which the picked envelope rocks harder and harder, and for one swing. */
const ROCKING = 1.3;
const SWING = 0.16;
const rocksHarder: Move = (pose, time) => {
  // Adds to the angle instead of setting it, so it can follow other moves. The swing grows with
  // the square of time: up to 2.25 degrees at 0.65 seconds and 9 at 1.3, the same 9 with which
  // `rocking` goes on.
  pose.angle += 9 * (time / ROCKING) ** 2 * Math.sin((2 * Math.PI * time) / SWING);
};
/**
 * The envelope pops up beyond its size and settles at 0.35 seconds. The rocking is still below one
 * degree by then, so the two hardly mix.
 */
const picked = clip(ROCKING, {
  closed: [keys([0, { scale: 0 }], [0.2, { scale: 1.3 }], [0.35, { scale: 1 }]), rocksHarder],
});
/** It goes on while its contents are unknown. */
const rocking = clip(SWING, { closed: sway(SWING, { angle: 9 }) });

/** Then it bursts open. The event `won` comes when its slip is out. */
const opening = clip(
  2.7,
  {
    // The upper half of this picture is the open flap.
    back: appear(0.15, 0.17),
    pocket: still,
    seal: keys([0, {}], [0.4, { x: 260, y: 420, angle: -300, opacity: 0 }, sineOut]),
    flap: keys([0.1, {}], [0.35, { scaleY: 0 }, sineInOut]),
    card: [appear(0.35, 0.4), keys([0.4, { y: -180 }], [0.9, { y: 0 }, cubicOut])],
    rays: pop(0.4),
    coins: [fountain(-60, 0.4), fade(1.5, 1.9)],
  },
  [[0.7, 'won']],
);

/**
 * Makes a chest with an idle clip and two ways to open. The clips with `1` show light and a
 * diamond, those with `2` leave the chest empty. Each `_a` clip opens it, and `_b` holds the
 * result.
 */
const chest = (color: string, name: string, opening: string) => {
  // Takes the lid away during the same 0.05 seconds in which `comes` shows the open chest.
  // Shifting only one of them would leave a gap or show both.
  const gone = fade(0.3, 0.35);
  const comes = appear(0.3, 0.35);
  // Shared by body and lid so that they shake as one, and over at 0.3 seconds, just when the lid
  // is exchanged.
  const rocks = shake(0, 0.3, 3, { angle: 4 });
  // Its picture is anchored at the bottom, so stretching it makes the light grow upwards out of
  // the chest.
  const light = keys([0.35, { scaleY: 0 }], [0.7, { scaleY: 1 }, cubicOut]);
  const diamond = [keys([0.35, { y: -60, scale: 0.4 }], [0.7, { y: 0, scale: 1 }, cubicOut]), comes];
  // One swing takes 1.2 seconds, as long as the `_b` clip, so the diamond does not jump if the
  // clip repeats.
  const hover = sway(1.2, { y: 5 });
  // A short shake from 0.8 to 1.3 seconds; the rest of the two-second idle clip is a pause.
  const once = shake(0.8, 0.5, 2, { angle: 3 });
  // Both outcomes open with these moves, so nothing gives away the result during the first 0.3
  // seconds.
  const opens = { stand: still, open: comes, body: rocks, lid: [rocks, gone] };
  return animation(
    {
      stand: single(`${FOLDER}/stand`, 0, -102),
      light: single(`${FOLDER}/light`, 0, 0, { anchorY: 0 }),
      open: single(`${FOLDER}/${color}_open`),
      diamond: single('hall/goods/1002', 0, 46),
      body: single(`${FOLDER}/${color}_body`),
      lid: single(`${FOLDER}/${color}_lid`),
    },
    {
      [name]: clip(2, { stand: still, body: once, lid: once }),
      [`${opening}1_a`]: clip(0.7, { ...opens, light, diamond }),
      [`${opening}1_b`]: clip(1.2, { stand: still, light: still, open: still, diamond: hover, body: still }),
      [`${opening}2_a`]: clip(0.7, opens),
      [`${opening}2_b`]: clip(1.2, { stand: still, open: still, body: still }),
    },
  );
};

const winged = (size: number) => ({
  wing: twins('effs/jiesuan/wing', size),
  envelope: single('fishing/hongbao/open'),
});
/**
 * The wings unfold sideways from no width, while the envelope between them pops up.
 */
const wingsOpen = keys([0.15, { scaleX: 0 }], [0.45, { scaleX: 1 }, cubicOut]);
/**
 * `side` is -1 for the left half and 1 for the right, which puts them at -60 and 60.
 */
const half = (name: 'torn_l' | 'torn_r', side: number) => single(`${FOLDER}/${name}`, side * 60);
/**
 * Waits 0.4 seconds while the whole picture shakes. Then the left half, with a side of -1, moves
 * 70 to the left and turns by 20 degrees; the right one mirrors it. Both sink and fade until 1.4.
 */
const parting = (side: number) =>
  keys([0.4, {}], [0.8, { x: side * 70, angle: -side * 20 }, cubicOut], [1.4, { y: -160, opacity: 0 }, sineIn]);

/** Red envelopes: opening, speeding up, doubling. */
export const envelope: Record<string, AnimationSpec> = {
  // `closed` and `pocket` show the envelope that was picked
  'effs/eff_1_10_ani': animation(
    {
      rays: rays(480),
      coins: swarm(16, 'fishing/game/coin'),
      back: single('effs/eff_1_10_ani/back'),
      card: single('effs/eff_1_10_ani/card', 0, 97),
      pocket: single('effs/eff_1_10_ani/pocket1'),
      flap: single('effs/eff_1_10_ani/flap', 0, 90, { anchorY: 0.655 }),
      seal: single('effs/eff_1_10_ani/seal', 0, -42),
      closed: single('fishing/hongbao/closed1', 0, -94),
    },
    { eff_1_10_ani01: picked, rocks: rocking, opens: opening },
    [300, 580],
  ),
  'fishing/hongbao/booster': animation(
    {
      rocket: group({ scale: 0.4 }, single('fishing/hongbao/flame', 0, -240), single('fishing/hongbao/rocket')),
    },
    {
      idle: clip(1.6, { rocket: sway(1.6, { y: 5 }) }),
      fly: clip(1.6, {
        rocket: [
          shake(0, 0.4, 6, { x: 5 }),
          keys([0.4, {}], [0.9, { y: 1400 }, sineIn], [0.9, { y: -900 }], [1.6, { y: 0 }, cubicOut]),
        ],
      }),
    },
  ),

  [`${FOLDER}/green`]: chest('green', 'box_green_ilde', 'box_green_open'),
  [`${FOLDER}/purple`]: chest('purple', 'box_purple_idle', 'box_purple_opne'),
  [`${FOLDER}/star`]: animation(
    { off: single(`${FOLDER}/star_off`), star: single(`${FOLDER}/star`) },
    {
      diamond_in: clip(0.4, { off: still, star: pop() }),
      diamond_out: clip(0.3, { off: still, star: keys([0, {}], [0.3, { y: -60, opacity: 0 }, sineIn]) }),
    },
  ),
  [`${FOLDER}/flash`]: animation(
    { flash: single(`${FOLDER}/flash`) },
    {
      eff_hongbao_double_num: clip(0.6, {
        flash: keys([0, { scaleX: 0 }], [0.3, { scaleX: 1 }], [0.6, { scaleX: 0 }]),
      }),
    },
  ),

  // Results of the doubling game
  [`${FOLDER}/win`]: animation(
    { ...winged(190), coins: swarm(20, 'fishing/game/coin') },
    { win: clip(1.6, { wing: wingsOpen, envelope: pop(), coins: fountain(0) }) },
  ),
  [`${FOLDER}/lose`]: animation(
    { left: half('torn_l', -1), right: half('torn_r', 1) },
    { lose: clip(1.4, { all: shake(0, 0.4, 5, { x: 10 }), left: parting(-1), right: parting(1) }) },
  ),
  [`${FOLDER}/pot`]: animation(
    {
      rays: rays(),
      coins: swarm(20, 'fishing/game/coin'),
      envelopes: swarm(6, 'hall/goods/1003'),
      pot: single(`${FOLDER}/pot`),
    },
    {
      get_rewardpool_red: clip(2.2, {
        rays: pop(),
        coins: fountain(0, 0.3),
        envelopes: fountain(0, 0.3),
        pot: pop(),
      }),
    },
  ),
  [`${FOLDER}/settled`]: animation(
    {
      rays: rays(),
      wing: twins('effs/jiesuan/wing', 230),
      envelope: single('fishing/hongbao/open', 0, 0, { scale: 1.2 }),
      coins: swarm(20, 'fishing/game/coin'),
    },
    // Ends before the amount on it disappears.
    { hongbao_jiesuan: clip(2.6, { rays: pop(0.1), wing: wingsOpen, envelope: pop(), coins: fountain(0) }) },
  ),
};

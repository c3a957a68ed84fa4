/*
 * Registers the lottery's animations: a burst that flashes, a light that beats on a stone, and a
 * chest that opens. The last two have one clip for either wheel, and `LOOKS` in wheels.ts lists
 * the clip names, such as `light1` and `card2`.
 */
import { animation, appear, beat, clip, fade, keys, pop, rays, shake, single } from '~/common/widget/motion';
import { cubicOut } from '~/engine/actions';
import { defineAnimations } from '~/engine/widgets/skeleton';

const LIGHT = 0.8;
const REVEAL = 2.2;
/** Seconds until the lid opens and the reward comes out. */
const OPENS = 0.7;

/** A picture above the wheel's rim. */
const stone = (path: string) => single(path, 0, 190, { scale: 0.7 });
const twice = beat(1.18, LIGHT / 2, 0, 2);

/**
 * Runs from 2.0 to 2.2 s, so that a picture is gone just as the clip ends.
 */
const leaves = keys([REVEAL - 0.2, { opacity: 1 }], [REVEAL, { opacity: 0 }]);
const shakes = [pop(), shake(0.3, 0.4, 4, { angle: 4 }), leaves];
/**
 * Both chests live in one animation, so the colour is part of the names, and `opens` must build
 * the same ones: `violet` gives `violetLid`.
 */
const chest = (color: string) => ({
  [`${color}Back`]: single(`hall/chest/${color}/back`),
  [`${color}Front`]: single(`hall/chest/${color}/front`),
  [`${color}Lid`]: single(`hall/chest/${color}/lid`),
});
const opens = (color: string) =>
  clip(
    REVEAL,
    {
      rays: [appear(OPENS, OPENS + 0.3), leaves],
      [`${color}Back`]: shakes,
      [`${color}Front`]: shakes,
      [`${color}Lid`]: [...shakes, keys([OPENS, {}], [OPENS + 0.5, { y: 160, angle: 50, opacity: 0 }, cubicOut])],
    },
    [[OPENS, 'text']],
  );

defineAnimations({
  'hall/luckLottery/flash': animation(
    { burst: single('hall/light/burst') },
    { explode: clip(0.5, { burst: [keys([0, { scale: 0.3 }], [0.5, { scale: 1.3, angle: 20 }]), fade(0.2, 0.5)] }) },
  ),
  'hall/luckLottery/light': animation(
    {
      glow: single('hall/light/glow', 0, 190),
      stone1: stone('hall/luckLottery/stone1'),
      stone2: stone('hall/luckLottery/stone2'),
    },
    { light1: clip(LIGHT, { glow: twice, stone1: twice }), light2: clip(LIGHT, { glow: twice, stone2: twice }) },
  ),
  'hall/luckLottery/reveal': animation(
    { rays: rays(), ...chest('violet'), ...chest('red') },
    { card1: opens('violet'), card2: opens('red') },
  ),
});

import { forever, type Point, sequence, sineInOut, to, wait } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { picturePack } from '~/engine/packs';
import { BESIDE, view } from '~/engine/view';
import { node, sprite } from './kit';

/** The moving things on a scene's picture. Places are measured from the picture's middle. */
interface Life {
  /** The part of the sky that clouds and planes cross: its middle and its size. */
  sky: Required<Pick<Node, 'x' | 'y' | 'width' | 'height'>>;
  /** The height of each cloud above the sky's lower edge, and its scale. */
  clouds: [height: number, scale: number][];
  lamps: Lamp[];
}
type Lamp = [x: number, y: number, scale: number, color?: number];

/** The same lamps on both sides of a line. */
const pairs = (middle: number, ...lamps: Lamp[]): Lamp[] =>
  lamps.flatMap(([x, y, scale]): Lamp[] => [
    [middle - x, y, scale],
    [middle + x, y, scale],
  ]);

/** The width of the widest window. */
const WHOLE = view.width + 2 * BESIDE;

const SCENES = {
  login: {
    sky: { x: 0, y: 290, width: WHOLE, height: 800 },
    clouds: [
      [90, 0.9],
      [240, 0.6],
      [420, 0.75],
    ],
    lamps: [
      // On the tower, then along the runway
      [358, 256, 0.3, 0xff5a5a],
      ...pairs(20, [31, -156, 0.1], [49, -189, 0.13], [80, -247, 0.17], [126, -330, 0.22]),
    ],
  },
  hall: {
    sky: { x: 0, y: 80, width: 664, height: 500 },
    clouds: [
      [70, 0.7],
      [250, 0.5],
    ],
    lamps: pairs(0, [347, 358, 0.4], [347, 214, 0.4], [347, 70, 0.4]),
  },
  envelope: {
    sky: { x: 0, y: 60, width: WHOLE, height: 1100 },
    clouds: [
      [160, 1.1],
      [480, 0.8],
      [820, 0.9],
    ],
    lamps: [],
  },
} satisfies Record<string, Life>;

/** Seconds that a cloud takes to cross the screen. */
const DRIFT = 70;
/** Seconds that a plane takes to cross the screen. */
const PASS = 6;
/** Seconds until the next plane. */
const PAUSE = 7;

/** Crosses the sky again and again. `turn` is where it starts, from 0 (one edge) to 1 (the other). */
function cloud(width: number, [height, scale]: Life['clouds'][number], turn: number): Node {
  const picture = sprite('hall/light/cloud', { y: height, scale, opacity: 200 }).node;
  const end = (width + picture.width * scale) / 2;
  const seconds = (DRIFT * width) / view.width / scale;
  picture.x = end * (2 * turn - 1);
  picture.runAction(
    sequence(to(seconds * (1 - turn), { x: end }), forever(sequence(to(0, { x: -end }), to(seconds, { x: end })))),
  );
  return picture;
}

/** A plane with a light trail that flies up across the sky. */
function passer(width: number, height: number): Node {
  const from: Point = { x: -width / 2 - 160, y: height * 0.3 };
  const goal: Point = { x: width / 2 + 160, y: height * 0.8 };
  const plane = node(
    { ...from, scale: 0.34, angle: (-Math.atan2(goal.x - from.x, goal.y - from.y) * 180) / Math.PI },
    sprite('fishing/light/tail', { y: -300, angle: 180, opacity: 150 }),
    sprite('hall/skins/skin_1/skin'),
  );
  plane.runAction(forever(sequence(wait(PAUSE / 2), to(PASS, { ...goal }), wait(PAUSE / 2), to(0, { ...from }))));
  return plane;
}

/** Glows and fades, a little later than the lamp before it. */
function lamp([x, y, scale, color = 0xffffff]: Lamp, index: number): Node {
  const light = sprite('hall/light/glow', { x, y, scale, color, opacity: 30 }, { additive: true }).node;
  const glow = forever(sequence(to(0.9, { opacity: 200 }, sineInOut), to(0.9, { opacity: 30 }, sineInOut)));
  light.runAction(sequence(wait(0.15 * index), glow));
  return light;
}

/** Clouds, a passing plane and lamps on the picture of a scene. They appear once their pictures are loaded. */
export function life(scene: keyof typeof SCENES): Node {
  const place = node({ name: 'life' });
  const fill = () => {
    if (place.isValid) place.addChild(living(SCENES[scene]));
  };
  picturePack.load().then(fill, () => {});
  return place;
}

function living({ sky, clouds, lamps }: Life): Node {
  const { width, height } = sky;
  const air = node(
    sky,
    node(
      { y: -height / 2 },
      passer(width, height),
      ...clouds.map((one, index) => cloud(width, one, (index + 0.4) / clouds.length)),
    ),
  );
  air.clips = width < view.width;
  return node({}, air, ...lamps.map(lamp));
}

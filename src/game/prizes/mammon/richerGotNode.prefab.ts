import { prefab } from '~/common/ui/prefab';
import { drawing, label, node, on, sprite } from '~/common/widget/kit';
import { box, gradient } from '~/common/widget/look';
import { rays } from '~/common/widget/rays';
import { SlotPanel } from '~/common/widget/SlotPanel';
import { backOut, call, forever, sequence, to, wait } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';
import { darkness } from '../../effects/darkness';
import { RicherWinLayer } from './RicherWinLayer';

const WINDOW = { width: 204, height: 208 };
const APART = 220;
/** Pixels per second. With this speed, the reels stop about one second apart. */
const SPEED = 5600;
/** The digit on each reel before the start. */
const AT_REST = 9;

const digit = { size: 186, bold: true, color: 0xd4142e, outline: { width: 6, color: 0x74082a } };

/** A window of the machine, with a reel of ten digits and a light for the end. */
function reelWindow(reel: SlotPanel, x: number): Node {
  const digits = Array.from({ length: 10 }, (_, value) => node(WINDOW, label(value, digit)));
  const light = box(WINDOW.width, WINDOW.height, 12, {
    fill: gradient([0, '#FFE27A'], [0.5, '#FFFFFF'], [1, '#FFE27A']),
  });
  const lit = drawing(WINDOW.width, WINDOW.height, [light], { name: 'light', active: false });
  const made = node({ ...WINDOW, x }, lit, on(reel, WINDOW, ...digits));
  made.clips = true;
  Object.assign(reel, { max_speed_n: SPEED, inertia_n: 40 });
  reel.showIndex(AT_REST);
  return made;
}

const LAMPS = [-300, -200, -100, 0, 100, 200, 300];
/** A row of lamps. Every second one shines, in turn with the others. */
function lamps(): Node {
  const rows = [0, 1].map((odd) =>
    node(
      { active: !odd },
      ...LAMPS.filter((_, index) => index % 2 === odd).map((x) =>
        sprite('fishing/light/flare', { x, y: -150, scale: 0.24 }, { additive: true }),
      ),
    ),
  );
  const change = call(() => {
    for (const row of rows) row.active = !row.active;
  });
  const made = node({}, ...rows);
  made.runAction(forever(sequence(wait(0.2), change)));
  return made;
}

function build(self: RicherWinLayer): Node {
  self.reels = [-APART, 0, APART].map(() => new SlotPanel());
  const mammon = on(new Skeleton('hall/richerRankHD/anim/plane_0115'), { y: 392, scale: 1.25 });
  mammon.setAnimation(0, 'fly', true);
  self.machine = node(
    {},
    sprite('fishing/richer/back'),
    ...self.reels.map((reel, index) => reelWindow(reel, (index - 1) * APART)),
    sprite('fishing/richer/frame'),
    lamps(),
  );
  const all = node({ y: 100, scale: 0.2 }, mammon, self.machine);
  all.runAction(to(0.35, { scale: 1.06 }, backOut));
  // The planes stay bright, because play goes on.
  const dark = darkness(
    6.4,
    [
      [0, 0.75],
      [0.5, 0.6],
      [1, 0],
    ],
    { y: 260 },
  );
  const light = node({ y: 300 }, rays(720));
  const night = node({ opacity: 0 }, dark, light);
  night.runAction(to(0.3, { opacity: 255 }));
  return node({}, night, all);
}

export default prefab(RicherWinLayer, build, function* (reels) {
  reels.backLottery({ fishMulti: 35, fishScore: 2_500_000 });
  yield 1;
  yield '';
});

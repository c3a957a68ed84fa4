/*
 * Draws the banner that both recovery forms share: two plates with an arrow between them, where
 * colour alone tells the current step from the other.
 */
import { banner, drawing, label, plated, row } from '~/common/widget/kit';
import { onEnamel, SETS } from '~/common/widget/look';

const STEPS = ['验证身份', '设新密码'];
const SIZE = { width: 200, height: 72 };

/** Shows on which of the two steps to a new password the player is. */
export function recoveryBanner(current: number) {
  // `current` counts from 0: with 1, the first plate is lilac and the second gold.
  const [first, second] = STEPS.map((name, index) => {
    const isCurrent = index === current;
    const style = isCurrent ? onEnamel(34, 'gold') : { size: 34, bold: true, color: 0x28026e };
    return plated(isCurrent ? 'gold' : 'lilac', { r: 36, drop: 4, gloss: false }, SIZE, label(name, style));
  });
  // The points are pairs of x and y. They leave 2 free at each edge of the 42 by 34 drawing, half
  // the stroke's width of 4.
  const arrow = drawing(42, 34, [
    {
      kind: 'poly',
      points: [2, 11, 20, 11, 20, 2, 40, 17, 20, 32, 20, 23, 2, 23],
      fill: SETS.gold[1],
      stroke: { width: 4, color: SETS.gold[3] },
    },
  ]);
  return banner('violet', 'password', '两步找回密码', row({ gap: 8 }, first, arrow, second));
}

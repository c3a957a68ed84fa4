import { call, sequence, to, wait } from '~/engine/actions';
import { clock } from '~/engine/clock';
import type { Node } from '~/engine/node';
import { APPEARING } from '~/engine/widgets/button';

/** Seconds before the first item shows. */
const PAUSE = 0.05;
/** Seconds for each item, if the caller gives none. */
const PACE = 0.15;

/** While one menu folds or unfolds, no other does. */
let isMenuPopAnim = false;

/** Uses the global clock, so that the animation also ends if the menu is destroyed with its scene. */
function busyFor(seconds: number, end?: () => void) {
  isMenuPopAnim = true;
  clock.after(seconds, () => {
    isMenuPopAnim = false;
    end?.();
  });
}

/** Folds a menu that is open, and unfolds one that is not. */
export const menuPopAnim = (menu: Node, pace?: number) =>
  menu.active ? menuPopDownAnim(menu, pace) : menuPopUpAnim(menu, pace);

/** Lets the menu's items appear one after the other. */
export function menuPopUpAnim(menu: Node, pace?: number) {
  if (isMenuPopAnim) return;
  const speed = pace || PACE;
  busyFor(menu.children.length * speed + PAUSE);
  menu.active = true;
  for (const [index, item] of menu.children.entries()) {
    item.opacity = 0;
    item.runAction(
      sequence(
        wait(index * speed + PAUSE),
        call(() => Object.assign(item, { scale: 0.1, opacity: 255 })),
        to(speed, { scale: 1.1 }),
        to(speed * 0.3, { scale: 1 }),
      ),
      APPEARING,
    );
  }
}

/** Lets them vanish, the last one first, and hides the menu. */
export function menuPopDownAnim(menu: Node, pace?: number) {
  if (isMenuPopAnim) return;
  const speed = pace || PACE;
  busyFor(menu.children.length * speed + PAUSE, () => {
    menu.active = false;
    // The menu's layout needs their full sizes when it is shown again.
    for (const item of menu.children) item.scale = 1;
  });
  for (const [index, item] of [...menu.children].reverse().entries())
    item.runAction(sequence(wait(index * speed), to(speed, { scale: 0 })));
}

import { director } from '~/engine/director';
import type { Node } from '~/engine/node';
import { touches } from '~/engine/touch';
import { Button } from '~/engine/widgets/button';
import { PopupBaseLayer } from './PopupBaseLayer';
import { showTips } from './screens';

/** The names of buttons that lead back: a popup's cross or only button, and the way out of a hall or a room. */
export const WAYS = ['close', 'back'];

/** The buttons of menus, each with whether its menu is open. */
const menus = new WeakMap<Node, () => boolean>();

/** While the menu is open, the phone's back key presses its button, which closes it. */
export function closeByBackKey(button: Node, isOpen: () => boolean) {
  menus.set(button, isOpen);
}

/**
 * Clicks the topmost button that leads back. If all are covered, by cards that are being dealt or by a result, nothing
 * happens. False if there is none, or if a popup can't be closed: the next press of the phone's back key may then leave
 * the game.
 */
export function goBack(): boolean {
  if (touches.isPaused) return true;
  const isWay = ({ node }: Button) => node.isLive && (WAYS.includes(node.name) || menus.get(node)?.());
  const ways = director.stage.getComponentsInChildren(Button).filter(isWay);
  const way = ways.findLast(({ node, interactable }) => interactable && touches.reaches(node));
  way?.click();
  const isShutIn = director.stage.getComponentsInChildren(PopupBaseLayer).some(({ mustStay }) => mustStay);
  if (way || (ways.length && !isShutIn)) return true;
  showTips('再按一次返回键退出游戏');
  return false;
}

import { director } from '~/engine/director';
import { touches } from '~/engine/touch';
import { Button } from '~/engine/widgets/button';
import { showTips } from './screens';

/** The names of what leads back: a popup's cross, or its one button, and the way out of a hall or a room. */
export const WAYS = ['close', 'back'];

/** Does what a tap on the topmost cross does. False when there is none: then the next time may leave the game. */
export function goBack(): boolean {
  if (touches.isResting) return true;
  const buttons = director.stage.getComponentsInChildren(Button).filter(({ node }) => WAYS.includes(node.name));
  const way = buttons.findLast(({ node }) => touches.reaches(node));
  if (way) way.click();
  else showTips('再按一次返回键退出游戏');
  return way !== undefined;
}

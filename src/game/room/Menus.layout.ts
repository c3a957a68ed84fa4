/*
 * Builds the top left corner of a room and hands the parts that change later back to the `Menus`
 * it is given. `topLeft` writes the title's label, the padlock's sprite and the folding row into
 * that object's fields, so it must have run before anything reads them. Taps go the other way,
 * through arrow functions that call `menus`.
 */
import { quietBroadcastLine } from '~/common/broadcast/broadcastLine';
import { opens } from '~/common/ui/opens';
import { clickable, label, node, pill, row, sprite } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { isReviewed } from '~/config/settings';
import type { Node } from '~/engine/node';
import { fromTop, view } from '~/engine/view';
import { Sprite } from '~/engine/widgets/sprite';
import type { Menus } from './Menus';

/**
 * Positions count from the middle of the view, so a width of 1280 puts the edge at -640 and the
 * exit icon's centre at -574.
 */
const LEFT = -view.width / 2;

/** A round icon of the room's own menus. */
const menuIcon = (name: string, click: Parameters<typeof clickable>[1], size = 88) =>
  clickable(sprite(name, { width: size, height: size }, { stretch: true }), click).node;

/** The exit button, the room's name, and the menu that folds out. */
export function topLeft(menus: Menus): Node {
  menus.sceneNameLabelNode = label('', { ...TEXT.caption, bold: true });
  const help = menuIcon('feiji/game/menu/help', opens('helpLayer'));
  const lock = menuIcon('feiji/game/menu/table_open', () => menus.onClickLockRoom());
  menus.padlock = lock.getComponent(Sprite)!;
  for (const icon of [help, lock]) icon.active = !isReviewed();
  const settings = menuIcon('hall/icon/settings', opens('setingLayer'));
  // The row starts folded in; `onClickLetfBtn` hands it to the animation.
  menus.leftItem = row({ gap: 16, x: 70, anchorX: 0, active: false }, help, settings, lock);
  return node(
    { x: LEFT + 66, y: fromTop(66) },
    Object.assign(
      menuIcon('feiji/game/menu/exit', () => menus.btnClickExitGame()),
      { name: 'back' },
    ),
    pill(330, 56, { x: 230 }, menus.sceneNameLabelNode),
    quietBroadcastLine(630, { x: 395, y: -60 }),
    node(
      { y: -134 },
      menuIcon('hall/icon/menu', () => menus.onClickLetfBtn()),
      menus.leftItem,
    ),
  );
}

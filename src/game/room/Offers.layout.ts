import { ActivityIcon, iconOf } from '~/activities/ActivityIcon';
import dayTask from '~/activities/dayTasks/dayTask.activity';
import dayDiscount from '~/activities/discounts/dayDiscount.activity';
import weekDiscount from '~/activities/discounts/weekDiscount.activity';
import elevenGift from '~/activities/doubleEleven/elevenGift.activity';
import festival from '~/activities/festival/festival.activity';
import { openFestival } from '~/activities/festival/openFestival';
import newPlayer from '~/activities/newPlayer/newPlayer.activity';
import novice from '~/activities/novice/novice.activity';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { clickable, dotOf, drawing, grid, iconButton, label, node, sprite } from '~/common/widget/kit';
import { plate } from '~/common/widget/look';
import { isReviewed } from '~/config/settings';
import type { Node } from '~/engine/node';
import { BESIDE, view } from '~/engine/view';
import { BlockInput } from '~/engine/widgets/blockInput';
import type { Offers } from './Offers';
import type { PlayTime } from './PlayTime';

const LEFT = -view.width / 2;
/** Width of the panel that slides in. */
const DRAWER = 320;
/** Its place above the middle: even with four rows it covers neither the buttons above and below nor the first hint. */
const ABOVE = 240;

/** The offers of the day, in a panel that slides in from the left edge. Their records say when each icon is there. */
export function offers(self: Offers, playTime: PlayTime): Node {
  const noviceIcon = iconOf(novice);
  const light = sprite('hall/light/burst', { y: 18, scale: 0.5, active: false }).node;
  noviceIcon.addChild(light, -1);
  const newPlayerPackage = new ActivityIcon(newPlayer);
  // The daily gift takes the place of the package, once it is known that this player isn't offered one.
  const everyDayGift = Object.assign(iconOf(dayDiscount), { active: false });
  newPlayerPackage.onChanged = () => {
    everyDayGift.active = PayInfo.NewPlayerPackage !== null && !newPlayerPackage.face.active;
  };
  const discount = new ActivityIcon(weekDiscount);
  dotOf(discount.face).active = true;
  const tasks = new ActivityIcon(dayTask);
  const eleven = new ActivityIcon(elevenGift);
  const panel = grid(
    {
      columns: 2,
      width: DRAWER,
      gap: 8,
      rowGap: 0,
      padding: 16,
      align: 'center',
      face: (w, h) => plate(w, h, 'panel', { r: 28, gloss: false }),
    },
    noviceIcon,
    newPlayerPackage.face,
    everyDayGift,
    discount.face,
    tasks.face,
    eleven.face,
    iconOf({ ...festival, open: () => openFestival(3) }),
    iconButton('hall/icon/lucky-cat', '招财猫', () => playTime.onClickZhao(), { active: !isReviewed() }),
  );
  panel.addComponent(new BlockInput());
  for (const icon of [new ActivityIcon(novice, noviceIcon, light), newPlayerPackage, discount, tasks, eleven])
    panel.addComponent(icon);
  const handle = (arrow: string, x: number) => {
    const face = drawing(
      52,
      120,
      plate(52, 120, 'violet', { r: 20, drop: 0, gloss: false }),
      { x: x + 22 },
      label(arrow, { size: 30, color: 0xffffff }),
    );
    return clickable(face, () => self.clickRightMenuBtn()).node;
  };
  // The closed panel lies outside of every phone's screen.
  const way = DRAWER + BESIDE;
  self.rightMenuBtn_1 = handle('▶', way);
  self.rightMenuBtn_2 = handle('◀', DRAWER);
  panel.x = DRAWER / 2;
  self.rightMenu = node(
    { name: 'rightMenu', x: LEFT - 4, y: ABOVE, width: way, anchorX: 0 },
    self.rightMenuBtn_1,
    self.rightMenuBtn_2,
    panel,
  );
  return self.rightMenu;
}

/*
 * Builds the dialog that lists the accounts stored on the device. Rows come from makeRow as
 * toggles, and the screen joins them into a group, so that one account is chosen at a time.
 */
import { titleOf } from '~/account/UserInfoDataManager';
import { prefab } from '~/common/ui/prefab';
import { headPicture } from '~/common/widget/assets';
import { button, card, column, label, popup, row, sprite, well } from '~/common/widget/kit';
import { onEnamel } from '~/common/widget/look';
import { Toggle } from '~/engine/widgets/toggle';
import { chooseAccount } from './chooseAccount';

const WIDTH = 900;
const ROW = { width: WIDTH - 112, height: 112 };
/**
 * Room for five rows and the four gaps between them: 5 * 112 + 4 * 16 = 624.
 */
const LIST_HEIGHT = 5 * ROW.height + 4 * 16;

export default prefab(chooseAccount, (self) => {
  self.makeRow = (account, canDelete) => {
    // The chosen account is gold.
    const mark = card(ROW.width, ROW.height, 'gold');
    // Positions count from the row's middle. With a width of 788 the name starts at -266 and may
    // reach 174, which keeps it clear of the delete button, whose left edge is at 210.
    const line = card(
      ROW.width,
      ROW.height,
      'violet',
      {},
      mark,
      sprite(headPicture(account.faceID), { x: 64 - ROW.width / 2, scale: 0.5 }),
      label(titleOf(account), { ...onEnamel(38, 'violet'), fit: 440 }, { x: 128 - ROW.width / 2, anchorX: 0 }),
      canDelete &&
        button('删除', 'red', () => self.onDeleteAccount(account), {
          size: 'small',
          width: 160,
          x: ROW.width / 2 - 104,
        }),
    );
    // The toggle gets the gold card as its mark, to show which row is checked.
    return line.addComponent(Object.assign(new Toggle(), { mark }));
  };
  self.m_list = column({ gap: 16, height: LIST_HEIGHT, pack: 'start' });
  return popup(
    { title: '选择账号', width: WIDTH, close: () => self.onClickClose() },
    well(WIDTH - 56, LIST_HEIGHT + 56, {}, self.m_list),
    row(
      { gap: 32 },
      button('账号登录', 'blue', () => self.onClickAccountLogin(), { width: 300 }),
      button('登录', 'green', () => self.onClickLogin(), { size: 'large', width: 380 }),
    ),
  );
});

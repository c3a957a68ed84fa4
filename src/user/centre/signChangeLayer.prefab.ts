/*
 * Lays out the signature popup and hands its edit box and submit button to signChangeLayer, whose
 * onLoad writes the current signature into the box.
 */
import { prefab } from '~/common/ui/prefab';
import { button, inside, node, on, picture, popup, sprite, WIDE } from '~/common/widget/kit';
import { EditBox } from '~/engine/widgets/editBox';
import { signChangeLayer } from './signChangeLayer';

/** The most characters that the hall stores. */
const LONGEST = 50;
const STYLE = { size: 46, bold: true, color: 0x2a1684, lineHeight: 62 };

export default prefab(
  signChangeLayer,
  (self) => {
    // The box stops the input at the stored length, so a longer text is not typed in the first
    // place.
    const box = { placeholder: '点击编辑个性签名...', isMultiline: true, maxLength: LONGEST, style: STYLE };
    self.m_editBox = on(Object.assign(new EditBox(), box), { x: 152, y: -42, width: 590, height: 270 });
    self.m_submit = button('确定', 'green', () => self.onClickSubmit(), { size: 'large', width: 400 });
    return popup(
      { title: '个性签名', width: WIDE, close: () => self.onClickClose() },
      node(
        { width: inside(WIDE), height: 540 },
        sprite('hall/vipNew/hangar'),
        sprite('hall/guide/tip', { y: -24, scale: 1.5 }),
        picture('hall/icon/pen', 96, 96, { x: 360, y: -70 }),
        self.m_editBox,
      ),
      self.m_submit,
    );
  },
  (popup) => {
    // The sample has a line break, to show the box with two lines.
    popup.m_editBox.text = '专打首领机，\n欢迎组队！';
  },
);

/*
 * Builds the customer service popup and gives `kefuLayer` the parts that it reads or changes: the
 * label and arrow of the contact box, the list below it, two inputs and the send button. The box
 * and the entries of its list share one method, `comboboxClicked`; only the entries pass a
 * contact. The generator shows the popup first with the list closed, then open.
 */
import { prefab } from '~/common/ui/prefab';
import {
  banner,
  button,
  cardOf,
  clickable,
  column,
  drawing,
  headline,
  input,
  inside,
  label,
  node,
  picture,
  plated,
  popup,
  row,
  WIDE,
} from '~/common/widget/kit';
import { box, onEnamel, pillSteps, TEXT } from '~/common/widget/look';
import { BlockInput } from '~/engine/widgets/blockInput';
import { CONTACTS, kefuLayer } from './kefuLayer';

/**
 * The width within a card that is itself within the popup.
 */
const WIDTH = inside(inside(WIDE));
const COMBO = 330;
const ROW = 86;

const way = (icon: string, text: string, click: () => void) => {
  const face = row({ gap: 10 }, picture(icon, 92), label(text, onEnamel(48, 'blue')));
  return clickable(plated('blue', {}, { width: 466, height: 116 }, face), click);
};

/** One contact in the open list. */
const choice = (contact: string, index: number, click: () => void) =>
  clickable(
    node(
      { width: COMBO, height: ROW },
      index > 0 && drawing(COMBO - 48, 2, [box(COMBO - 48, 2, 1, { fill: '#8C9CFF' })], { y: ROW / 2 }),
      label(contact, onEnamel(36, 'panel'), { x: 28 - COMBO / 2, anchorX: 0 }),
    ),
    click,
  );

export default prefab(
  kefuLayer,
  (self) => {
    // Also holds the choice: `onSendButton` looks this text up in `CONTACTS`, so the hint must not
    // equal a contact. The text starts 28 from the left edge of the box, at 28 - 165 = -137 from
    // its centre.
    self.comboLabel = label('选择联系方式', { ...TEXT.hint, size: 32 }, { x: 28 - COMBO / 2, anchorX: 0 });
    // Drawn pointing down. The angle of 90 turns it to the right, which stands for a closed list.
    const arrow = drawing(40, 30, [{ kind: 'poly', points: [0, 0, 40, 0, 20, 28], fill: '#FFC62A' }], {
      x: 126,
      angle: 90,
    });
    self.triangle = arrow.node;
    const combo = clickable(drawing(COMBO, 80, pillSteps(COMBO, 80, 24), {}, self.comboLabel, arrow), () =>
      self.comboboxClicked(),
    );
    // The box, the gap of 18 and this input together fill WIDTH.
    self.m_Number = input(WIDTH - COMBO - 18, '请输入联系方式', { style: { size: 32 } });
    self.m_content = input(
      WIDTH,
      '请输入5~150个汉字的描述，客服会在第一时间处理您反馈的问题',
      { isMultiline: true, style: { size: 32, lineHeight: 46 } },
      302,
    );
    const choices = CONTACTS.map((contact, index) => choice(contact, index, () => self.comboboxClicked(contact)));
    // Starts inactive, in line with the arrow. Three rows of 86 take 258 of the height of 264, so
    // another contact needs a higher panel. The x moves its left edge to that of the box above.
    self.dropDown = plated(
      'panel',
      { r: 24, drop: 6, line: 4, gloss: false },
      { width: COMBO, height: 264, x: (COMBO - WIDTH) / 2, y: -30, floats: true, active: false },
      column({}, ...choices),
    );
    // The list lies over the input for the question, which would otherwise get the touches too.
    self.dropDown.addComponent(new BlockInput());
    self.m_send = button('发送', 'green', () => self.onSendButton(), { size: 'large', width: 400 });
    return popup(
      { title: '反馈', width: WIDE, close: () => self.onClickClose() },
      banner('blue', 'service', '有问题 随时找我们', headline('客服为您解忧', 76)),
      row(
        { gap: 20 },
        way('hall/icon/service', '在线客服', () => self.onClickKeFu()),
        way('hall/icon/faq', '常见问题', () => self.onClickQuestion()),
      ),
      cardOf('violet', { padding: 28, gap: 18 }, row({ gap: 18 }, combo, self.m_Number), self.m_content, self.dropDown),
      self.m_send,
    );
  },
  function* (layer) {
    yield '';
    layer.comboboxClicked();
    yield 0.6;
    yield 'open';
  },
);

/*
 * Builds the popup of common questions. `question` gets an empty column and `questionItem`, and
 * makes one card for each entry when the list arrives.
 */
import { prefab } from '~/common/ui/prefab';
import { cardOf, column, growingWell, inside, label, picture, popup, row, WIDE } from '~/common/widget/kit';
import { box, onEnamel } from '~/common/widget/look';
import { type Common, question } from './question';

const WIDTH = inside(WIDE);
/**
 * The column has a padding of 22 on its left and right, 44 together. In the same way STRIP leaves
 * out the 12 on each side of a card.
 */
const ROW = WIDTH - 44;
const STRIP = ROW - 24;
const ANSWER = { size: 32, lineHeight: 46 };

/** A common question, with its answer on a strip that grows with the text. */
const questionItem = ({ ask, answer }: Common) =>
  cardOf(
    'violet',
    { width: ROW, padding: [12, 10, 12, 12], gap: 8 },
    row(
      { gap: 12, padding: [6, 0, 0, 0] },
      picture('hall/icon/faq', 64),
      label('问：', onEnamel(36, 'violet')),
      label(ask, { ...onEnamel(36, 'violet'), fit: STRIP - 170 }),
    ),
    row(
      {
        width: STRIP,
        pack: 'start',
        align: 'start',
        padding: [24, 14, 24, 14],
        // A function, because the height depends on how many lines the answer wraps to.
        face: (w, h) => [box(w, h, 20, { fill: '#2A16848c' })],
      },
      label('答：', { ...ANSWER, bold: true, color: 0xffd23e }),
      label(answer, { ...ANSWER, wrap: STRIP - 120 }),
    ),
  );

export default prefab(question, (self) => {
  self.makeRow = questionItem;
  self.questionContent = column({ width: WIDTH, gap: 26, padding: [22, 22, 22, 26] });
  return popup(
    { title: '常见问题', width: WIDE, close: () => self.onClickClose() },
    growingWell(1350, self.questionContent, 400),
  );
});

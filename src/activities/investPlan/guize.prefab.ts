/*
 * Lays out the popup that tells a buyer which coins his plan paid at once, with a button that
 * closes it.
 */
import { prefab } from '~/common/ui/prefab';
import { button, label, packPopup, rich, row, sprite, wellOf } from '~/common/widget/kit';
import { money, TEXT } from '~/common/widget/look';
import { guize } from './guize';

const layout = (self: guize) => {
  // Only the first picture; `init` replaces it with that of the plan bought.
  self.hero = sprite('hall/plan/1', { scale: 1.45 });
  self.getGold = rich('', { ...TEXT.body, size: 42 });
  return packPopup(
    { title: '提示', hero: self.hero },
    // Keeps the text away from the popup's picture.
    row({ padding: [44, 0, 0, 0] }, label('投资成功！', money(84))),
    wellOf({}, self.getGold),
    button('确认', 'green', () => self.onClickClose(), { size: 'large', width: 380, name: 'close' }),
  );
};

export default prefab(guize, layout, (popup) => popup.init(1_500_000, 2));

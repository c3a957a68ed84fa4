/*
 * Builds the popup of openBox, a dimmed screen with the animated box, and runs a sample prize of
 * five word cards and one other item.
 */
import { prefab } from '~/common/ui/prefab';
import { dim, node, on } from '~/common/widget/kit';
import { Skeleton } from '~/engine/widgets/skeleton';
import { openBox } from './openBox';

export default prefab(
  openBox,
  (self) => {
    self.openBoxNode = on(new Skeleton('hall/festival/box'));
    return node({}, dim(), self.openBoxNode);
  },
  function* (box) {
    box.init({ wordList: [31, 36, 35, 37, 38], listtabel: [{ goodsID: 1001, goodsCount: 25_000 }] });
    yield 0.6;
    yield 'rare';
    yield 1.5;
    yield 'dealt';
    yield 1.2;
    yield '';
  },
);

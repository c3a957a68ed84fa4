import { card, clickable, drawing, grid, label, node, scroll } from '~/common/widget/kit';
import { onEnamel, panelSteps, TEXT } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import { view } from '~/engine/view';
import { BlockInput } from '~/engine/widgets/blockInput';

const WIDTH = 500;
const CELL = { width: 216, height: 68 };
const LONGEST = 640;
const TITLE = 72;

/** The list of multiples above the own bar. A tap beside it calls `choose` without a multiple. */
export function multipleList(choices: number[], current: number, choose: (multiple?: number) => void): Node {
  const cells = choices.map((multiple) => {
    const set = multiple === current ? 'gold' : 'violet';
    const cell = card(CELL.width, CELL.height, set, {}, label(multiple, onEnamel(36, set)));
    return clickable(cell, () => choose(multiple));
  });
  // A single one stands in the middle.
  const align = choices.length > 1 ? 'start' : 'center';
  const content = grid(
    { width: WIDTH - 24, columns: 2, gap: 20, rowGap: 16, padding: [12, 8, 12, 12], align },
    ...cells,
  );
  const length = Math.min(LONGEST, content.height);
  const height = length + TITLE + 24;
  const panel = drawing(
    WIDTH,
    height,
    panelSteps(WIDTH, height),
    { y: height / 2 },
    label('当前可用倍数', TEXT.icon, { y: (height - TITLE) / 2 }),
    scroll(WIDTH - 24, length, content, { y: 12 - TITLE / 2 }),
  );
  // Fingers on the list must not move the plane.
  panel.node.addComponent(new BlockInput());
  const beside = clickable(node({ width: view.width, height: view.height, y: view.height / 2 }), () => choose(), {
    silent: true,
  });
  return node({ name: 'multiples' }, beside, panel);
}

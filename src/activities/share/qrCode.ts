import qrcode from 'qrcode-generator';
import { box } from '~/common/widget/look';
import type { DrawStep } from '~/engine/widgets/drawing';

/** A QR code of this size, black on white. All edges lie on whole pixels, so that cameras can read it. */
export function qrCode(text: string, size: number): DrawStep[] {
  const code = qrcode(0, 'L');
  code.addData(text);
  code.make();
  const count = code.getModuleCount();
  const at = (module: number) => Math.round((module * size) / count);
  const steps = [box(size, size, 0, { fill: '#ffffff' })];
  for (let row = 0; row < count; row++)
    for (let from = 0, to = 0; from < count; from = to + 1) {
      for (to = from; to < count && code.isDark(row, to); ) to++;
      const [x, y] = [at(from), at(row)];
      if (to > from) steps.push({ kind: 'roundRect', x, y, w: at(to) - x, h: at(row + 1) - y, r: 0, fill: '#000000' });
    }
  return steps;
}

import { money } from '~/common/widget/look';
import type { TextStyle } from '~/engine/text';

/** The own seat wins in gold, the others in silver. */
export const winNumber = (size: number, isOwn: boolean): TextStyle =>
  isOwn
    ? money(size)
    : {
        ...money(size),
        gradient: [
          [0, 0xffffff],
          [0.5, 0xdce4f6],
          [1, 0x9fabc8],
        ],
        outline: { width: size >= 70 ? 10 : 8, color: 0x3a4468 },
      };

import { money } from '~/common/widget/look';
import type { TextStyle } from '~/engine/text';

/** Golden for the own seat, silver for others. */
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

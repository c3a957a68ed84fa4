import { label, packPopup, payButton, picture, worth } from '~/common/widget/kit';
import { money } from '~/common/widget/look';
import { settings } from '~/config/settings';
import type { Node } from '~/engine/node';
import { PurcharseConfig } from '~/platform/payment/PurcharseConfig';
import type { fixedPack } from './fixedPack';

interface Looks {
  title: string;
  set: Parameters<typeof worth>[0];
  /** The path of the pack's picture. */
  image: string;
}

/** The popup of a pack. Its text and price come from the table. */
export function fixedPackPopup(self: fixedPack, { title, set, image }: Looks): Node {
  const { productPrice, productDes } = PurcharseConfig.getPackage(settings.ch_Default)[self.index]!;
  return packPopup(
    { title, hero: 'limit-gift', close: () => self.onClickClose() },
    worth(set, picture(image, 340, 270), label(productDes, { ...money(64), fit: 380 })),
    payButton(`${productPrice}元`, () => self.onClickSubmit()),
  );
}

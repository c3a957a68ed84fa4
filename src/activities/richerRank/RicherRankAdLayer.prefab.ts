/*
 * Builds the advert: `rankNode` only reserves the space, which the layer fills with the cards from
 * `sweptCards` once it has a ranking, and the button leads on through `onClickConfirm`.
 */
import { prefab } from '~/common/ui/prefab';
import { node, packPopup, payButton, sprite, WIDE } from '~/common/widget/kit';
import { RicherRankAdLayer } from './RicherRankAdLayer';
import { CARDS_SIZE, sweptCards } from './winnerCards';

export default prefab(RicherRankAdLayer, (self) => {
  self.makeCards = sweptCards;
  self.rankNode = node(CARDS_SIZE);
  return packPopup(
    {
      title: '昨日财神榜',
      width: WIDE,
      hero: sprite('eff_planes/plane_0115', { scale: 1.02 }),
      close: () => self.onClickClose(),
    },
    self.rankNode,
    payButton('我要上榜', () => self.onClickConfirm()),
  );
});

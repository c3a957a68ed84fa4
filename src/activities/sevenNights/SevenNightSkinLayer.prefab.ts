/*
 * Fills the shared layout of the skin packs with this pack's title, pictures and plane.
 */
import { prefab } from '~/common/ui/prefab';
import { skinPackPopup } from '../skinPack/layout';
import { SevenNightSkinLayer } from './SevenNightSkinLayer';

export default prefab(SevenNightSkinLayer, (self) =>
  skinPackPopup(self, { title: '凤求凰', hero: 'seven-nights', skin: 4, plane: '凤求凰' }),
);

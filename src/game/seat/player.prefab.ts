/*
 * Exports a prefab that pairs player with a bare node.
 */
import { prefab } from '~/common/tool/prefab';
import { node } from '~/common/widget/kit';
import { player } from './player';

export default prefab(player, () => node({}));

import type { Node } from '~/engine/node';
import { openPrefab } from '../ui/screens';

/** Opens the notice board for an urgent message, unless it is open. */
export function openNoticeBoard(scene: Node) {
  if (!scene.getChild('gongGao')) openPrefab('gongGao', scene);
}

import type { Node } from '~/engine/node';
import { SystemMessageInfo } from '../datamodel/SystemMessageInfo';
import { SMT_EJECT } from '../define/systemMessages';
import { openPrefab } from '../ui/screens';

/** Opens the notice board for an urgent message, unless it is open. */
export function openNoticeBoard(scene: Node) {
  // Otherwise the next scene would show these once more.
  SystemMessageInfo.messages[SMT_EJECT] = [];
  if (!scene.getChild('gongGao')) openPrefab('gongGao', scene);
}

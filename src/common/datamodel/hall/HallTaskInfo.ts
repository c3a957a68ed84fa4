import { observable } from '~/engine/observable';
import type { CMD_GAME } from '../../define/CMD_GAME';
import type { Received } from '../../net/commands';

type Task = Received<typeof CMD_GAME.TASK>;

/** The room's tasks in the hall. Both fields stay empty: `TaskSystemInfo` receives their command. */
class HallTaskInfoModel extends observable('hallTaskInfo', () => ({
  taskInfoList: null as Task | null,
  guideBossTaskInfoList: null as Task | null,
})) {
  init() {}
}
export const HallTaskInfo = new HallTaskInfoModel();

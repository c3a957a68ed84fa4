import type { CMD_GAME } from '~/common/define/CMD_GAME';
import type { Received } from '~/common/net/commands';
import { observable } from '~/engine/observable';

type Task = Received<typeof CMD_GAME.TASK>;

/** The room's tasks in the hall. Both fields stay empty: `TaskSystemInfo` receives their command. */
class HallTaskInfoModel extends observable('hallTaskInfo', () => ({
  taskInfoList: null as Task | null,
  guideBossTaskInfoList: null as Task | null,
})) {
  init() {}
}
export const HallTaskInfo = new HallTaskInfoModel();

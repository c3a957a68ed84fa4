import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection, on, receive } from '~/common/net/connections';
import type { Read } from '~/common/net/ProtoBuilder';
import { observable } from '~/engine/observable';

type Task = Read<'gameServer.task.s2c.TaskInfoList'>;

const GUIDE_BOSS = 3;

/** The room's tasks in the hall. `TaskSystemInfo` takes over their code at start, so both fields stay empty. */
class HallTaskInfoModel extends observable('hallTaskInfo', () => ({
  taskInfoList: null as Task | null,
  guideBossTaskInfoList: null as Task | null,
})) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.TASK]: on('gameServer.task.s2c.TaskInfoList', (task) => {
        this.setTaskInfoList(task);
        if (task.taskType === GUIDE_BOSS) this.setGuideBossTaskInfoList(task);
      }),
    });
  }
}
export const HallTaskInfo = new HallTaskInfoModel();

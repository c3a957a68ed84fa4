/*
 * Keeps the latest task messages of the game server in observable fields and sends the client's
 * task requests. Each handler in `init` stores its message, or the part of it that matters, in one
 * field, and a guide boss task in two. The requests return nothing and change no field here, so
 * what the server says about them is seen only through those fields.
 */
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { GameConnection, on, receive } from '~/common/net/connections';
import type { Read, Sent } from '~/common/net/ProtoBuilder';
import { observable } from '~/engine/observable';

type Task = Read<'gameServer.task.s2c.TaskInfoList'>;

/**
 * The `taskType` whose tasks are also kept in `guideBossTaskInfoList`.
 */
const GUIDE_BOSS = 3;

/** A timed task for the players of a table: goods to collect, its progress, ranking and rewards. */
class TaskInfoModel extends observable('TaskInfo', () => ({
  /** One task, despite the name. */
  taskInfoList: null as Task | null,
  guideBossTaskInfoList: null as Task | null,
  changeTaskGoodsInfoCount: null as Omit<Read<'gameServer.task.s2c.ChangeTaskGoodsCount'>, 'code'> | null,
  completeTask: null as Read<'gameServer.task.s2c.CompleteTask'> | null,
  taskRankInfoList: [] as Read<'gameServer.task.s2c.taskRank'>[],
  taskEnd: null as Read<'gameServer.task.s2c.TaskEnd'> | null,
  taskSynchronizationTime: null as Read<'gameServer.task.s2c.TaskSynchronizationTime'> | null,
})) {
  init() {
    receive(GameConnection, {
      [CMD_GAME.TASK]: on('gameServer.task.s2c.TaskInfoList', (task) => {
        this.setTaskInfoList(task);
        // A task of another type replaces only `taskInfoList`, so the last guide boss task stays
        // in its own field: after type 3 and then type 1, the two fields hold different tasks.
        if (task.taskType === GUIDE_BOSS) this.setGuideBossTaskInfoList(task);
      }),
      [CMD_GAME.TASK_CHANGE_GOODS]: on('gameServer.task.s2c.ChangeTaskGoodsCount', ({ code: _, ...progress }) =>
        this.setChangeTaskGoodsInfoCount(progress),
      ),
      [CMD_GAME.COMPLETE_TASK]: on('gameServer.task.s2c.CompleteTask', this.setCompleteTask),
      [CMD_GAME.TASK_RANK_LIST]: on('gameServer.task.s2c.taskRankList', ({ rankList }) =>
        this.setTaskRankInfoList(rankList),
      ),
      [CMD_GAME.TASK_NED]: on('gameServer.task.s2c.TaskEnd', this.setTaskEnd),
      [CMD_GAME.TASK_SYNCHRONIZATION_TIME]: on(
        'gameServer.task.s2c.TaskSynchronizationTime',
        this.setTaskSynchronizationTime,
      ),
    });
  }

  sendTaskRequest(taskType: number) {
    GameConnection.send(CMD_GAME.TASK, 'gameServer.task.c2s.RequestTask', { taskType });
  }

  /** Reports the goods that were collected. */
  sendExchangeActivityRewardRequest(
    taskType: number,
    taskID: number,
    taskGoodsInfoList: Sent<'gameServer.task.c2s.GoodsItem'>[],
  ) {
    const progress = { taskType, taskID, taskGoodsInfoList };
    GameConnection.send(CMD_GAME.TASK_CHANGE_GOODS, 'gameServer.task.c2s.ChangeTaskGoodsCount', progress);
  }

  sendCompleteRequest(taskType: number, taskID: number) {
    GameConnection.send(CMD_GAME.COMPLETE_TASK, 'gameServer.task.c2s.CompleteTask', { taskType, taskID });
  }

  sendTaskSynchronizationTimeRequest(taskType?: number) {
    // Because of `||`, both a missing type and 0 are sent as 1, while 2 stays 2.
    const task = { taskType: taskType || 1 };
    GameConnection.send(CMD_GAME.TASK_SYNCHRONIZATION_TIME, 'gameServer.task.c2s.TaskSynchronizationTime', task);
  }
}
export const TaskInfo = new TaskInfoModel();

/*
 * Keeps the state of timed tasks at a game table and sends the player's requests about them. Each
 * request has a matching answer that arrives on its own and is stored by a handler in `init` or
 * through the list given to the base model. Tasks of all types share one connection and one main
 * field, with a second field for the guide boss.
 */
import { gameModel } from '~/common/datamodel/model';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import type { Received } from '~/common/net/commands';
import { GameConnection, receive } from '~/common/net/connections';
import type { Read, Sent } from '~/common/net/ProtoBuilder';

type Task = Received<typeof CMD_GAME.TASK>;

const GUIDE_BOSS = 3;

/**
 * Answers that are handed to the base model by field name, without a handler in `init`.
 */
const ANSWERS = {
  completeTask: CMD_GAME.COMPLETE_TASK,
  taskEnd: CMD_GAME.TASK_NED,
  taskSynchronizationTime: CMD_GAME.TASK_SYNCHRONIZATION_TIME,
};

/** A timed task at a table: goods to collect, progress, ranking and rewards. */
class TaskInfoModel extends gameModel('TaskInfo', ANSWERS, () => ({
  /** A single task, despite the name. */
  taskInfoList: null as Task | null,
  guideBossTaskInfoList: null as Task | null,
  changeTaskGoodsInfoCount: null as Omit<Received<typeof CMD_GAME.TASK_CHANGE_GOODS>, 'code'> | null,
  taskRankInfoList: [] as Read<'gameServer.task.s2c.taskRank'>[],
})) {
  override init() {
    super.init();
    receive(GameConnection, {
      [CMD_GAME.TASK]: (task) => {
        this.setTaskInfoList(task);
        // A guide boss task is stored in both fields. A later task of another type replaces only
        // the general one, so the boss task stays available.
        if (task.taskType === GUIDE_BOSS) this.setGuideBossTaskInfoList(task);
      },
      // The code is dropped, and the rest becomes the latest progress.
      [CMD_GAME.TASK_CHANGE_GOODS]: ({ code: _, ...progress }) => this.setChangeTaskGoodsInfoCount(progress),
      [CMD_GAME.TASK_RANK_LIST]: ({ rankList }) => this.setTaskRankInfoList(rankList),
    });
  }

  sendTaskRequest(taskType: number) {
    GameConnection.send(CMD_GAME.TASK, { taskType });
  }

  /** Reports the collected goods. */
  sendExchangeActivityRewardRequest(
    taskType: number,
    taskID: number,
    taskGoodsInfoList: Sent<'gameServer.task.c2s.GoodsItem'>[],
  ) {
    GameConnection.send(CMD_GAME.TASK_CHANGE_GOODS, { taskType, taskID, taskGoodsInfoList });
  }

  sendCompleteRequest(taskType: number, taskID: number) {
    GameConnection.send(CMD_GAME.COMPLETE_TASK, { taskType, taskID });
  }

  sendTaskSynchronizationTimeRequest(taskType?: number) {
    // A missing type and 0 are both sent as 1.
    GameConnection.send(CMD_GAME.TASK_SYNCHRONIZATION_TIME, { taskType: taskType || 1 });
  }
}
export const TaskInfo = new TaskInfoModel();

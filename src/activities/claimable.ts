interface Task {
  currentNum: number;
  totalNum: number;
  isGet: boolean;
}

export const isReached = ({ currentNum, totalNum }: Task) => currentNum >= totalNum;
/** Its reward waits for the player. */
export const isClaimable = (task: Task) => !task.isGet && isReached(task);

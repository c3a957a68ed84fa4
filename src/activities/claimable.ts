interface Task {
  currentNum: number;
  totalNum: number;
  isGet: boolean;
}

export const isReached = ({ currentNum, totalNum }: Task) => currentNum >= totalNum;
/** Whether the reward can be claimed now. */
export const isClaimable = (task: Task) => !task.isGet && isReached(task);

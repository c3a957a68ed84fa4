/** The gifts for staying at a table, in order: seconds to wait, then goods. */
export const ONLINE_GIFTS = [
  { onlineTime: 60, rewardStr: '1001:20000' },
  { onlineTime: 180, rewardStr: '1001:30000|1202:1' },
  { onlineTime: 300, rewardStr: '1001:50000|1201:1' },
  { onlineTime: 600, rewardStr: '1001:80000|1203:2' },
  { onlineTime: 1200, rewardStr: '1001:200000|1002:20' },
].map((gift, index) => ({ id: index + 1, ...gift }));

import { gameIdOf } from './players';

/** An invented player, who fills the rankings. */
export interface Person {
  userID: number;
  gameId: number;
  nickName: string;
  faceID: number;
  memberOrder: number;
  /** Ten thousands of coins. Other scores are computed from it. */
  wealth: number;
}

const NAMES = [
  '云端小飞侠',
  '蓝天之翼',
  '风暴猎手',
  '银河旅人',
  '夜航星',
  '雷霆队长',
  '彩虹战机',
  '追风少年',
  '流星雨',
  '极光飞行员',
  '晴空万里',
  '孤帆远影',
];

export const people: Person[] = NAMES.map((nickName, index) => ({
  userID: 9001 + index,
  gameId: gameIdOf(9001 + index),
  nickName,
  faceID: index % 6,
  memberOrder: Math.max(0, 9 - index),
  wealth: Math.round(98_765 / (index + 1) ** 1.5),
}));

import { showPopNormalWindow } from './screens';

/** Players younger than this can neither play nor pay. */
export const ADULT = 18;

/** Tells a player that he is too young, once his age is proven. */
export const turnMinorAway = () =>
  showPopNormalWindow({
    contentText:
      '由于您<color=#FF0000>未满18周岁</color>，根据相关法律法规要求，您将被<color=#FF0000>完全限制游戏</color>，<br/>如有疑问，请联系客服',
    rightBtnText: '我知道了',
  });

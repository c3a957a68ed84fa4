import { grantedGoods } from '~/common/goods/goodsText';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { random as fraction } from '~/common/tool/random';
import type { Node } from '~/engine/node';
import { BindTool } from '~/engine/observable';
import { view } from '~/engine/view';

// The tools, by the names that the phone app, host pages and the console use

export { OnceGoldSplit, OnceGoldSplit as stringSplit } from '~/common/goods/goodsText';
export * from '~/common/tool/format';
export { loadText } from '~/common/tool/table';
export * from '~/common/tool/time';
export { loadSkeleton, updateImage } from '~/common/widget/assets';
export * from '~/common/widget/menuAnims';
export * from '~/common/widget/nodes';
export * from '~/common/widget/nodeTimers';
export { dump, printTrace } from '~/engine/log';

export const { bind: bindEvent, unbind: unbindEvent, globalBind: bindGlobalEvent, dispatchEvent } = BindTool;

/**
 * A random whole number: `random(5, 8)` gives one of the 8 from 5 on, 5 to 12. Without arguments a fraction from 0 to
 * 1.
 */
export function random(low?: number, count?: number): number {
  const drawn = fraction();
  return low === undefined || count === undefined ? drawn : Math.floor(drawn * count + low);
}

export const getSrcreeCenter = () => ({ x: view.width / 2, y: view.height / 2 });
export const getNodeCenter = ({ width, height }: Node) => ({ x: width / 2, y: height / 2 });

export const objectIsNull = (value: unknown) => value == null;
/** The length of a text or a list, or the number of a record's members. */
export const getLength = (value: unknown): number =>
  typeof value === 'string' || Array.isArray(value) ? value.length : Object.keys(Object(value)).length;

/** Shows currencies and skill cards in the reward popup. */
export const ShowItems = (grant: Parameters<typeof grantedGoods>[0]) => RewardDesk.show(grantedGoods(grant, 'cards'));

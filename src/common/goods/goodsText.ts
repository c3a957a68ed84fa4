import { log } from '~/engine/log';
import { readText } from '~/engine/resources';
import {
  currencies,
  GOODS_TYPE_LOCK,
  GOODS_TYPE_SCATTER,
  GOODS_TYPE_STRONG,
  GOODS_TYPE_WILD,
  type GoodsCount,
  goodsList,
} from '../define/goods';
import { showRewardLayer } from '../ui/screens';

/** A line of a text table: every column's value, missing where the line was too short. */
export type TableRecord = Record<string, string | undefined>;

/** The records of a table whose first line names the columns. */
export function parseTable(text: string, separator = '|'): TableRecord[] {
  const [head = '', ...lines] = text.split('\n');
  const columns = head.split(separator);
  return lines.map((line) => {
    const values = line.split(separator);
    return Object.fromEntries(columns.map((column, index) => [column, values[index]]));
  });
}

/** Reads a table of the resource folder. One that can't be read is logged and counts as empty. */
export async function loadText(path: string, separator = '|'): Promise<TableRecord[]> {
  try {
    const records = parseTable(await readText(path), separator);
    log.debug('文件加载完成', path);
    return records;
  } catch (error) {
    log.error(`读取文件失败  fileName = ${path} err =`, error);
    return [];
  }
}

/** The goods of a list text such as "1203:1|1001:5000|", by rising id; one that stands there twice keeps its last count. */
export function OnceGoldSplit(text: string | undefined): GoodsCount[] {
  const counts = new Map(goodsList(text).map(({ goodsID, goodsCount }) => [goodsID, goodsCount]));
  return [...counts].sort(([a], [b]) => a - b).map(([goodsID, goodsCount]) => ({ goodsID, goodsCount }));
}

/** What a server reports as granted. */
interface GrantedGoods {
  goodsInfoList: GoodsCount[];
  gold: number;
  gift: number;
  present: number;
}

const CARDS: number[] = [GOODS_TYPE_WILD, GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER];

/**
 * Shows in the reward popup what a server granted: the currencies, and beside them the skill cards or all goods. With
 * "no stone" it is all goods, but nothing at all when strengthening stones are among them.
 */
export function ShowItems({ goodsInfoList, ...purse }: GrantedGoods, shown: 'cards' | 'all' | 'no stone' = 'cards') {
  const granted = [
    ...goodsInfoList.filter(({ goodsID }) => shown !== 'cards' || CARDS.includes(goodsID)),
    ...currencies(purse),
  ].filter(({ goodsCount }) => goodsCount > 0);
  const isSilent = shown === 'no stone' && granted.some(({ goodsID }) => goodsID === GOODS_TYPE_STRONG);
  if (granted.length && !isSilent) showRewardLayer(granted);
}

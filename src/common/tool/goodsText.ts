import { log } from '~/engine/log';
import { readText } from '~/engine/resources';
import { type RewardGoodsEntry, showRewardLayer } from './ui';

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

/** Counts by goods id. Going through it gives the ids in rising order. */
export type GoodsMap = Record<string, string | undefined>;

const CODE = /%u([0-9a-f]{4})|%([0-9a-f]{2})/gi;
const unescapeCodes = (text: string | undefined) =>
  text?.replace(CODE, (_, unit, byte) => String.fromCharCode(Number.parseInt(unit ?? byte, 16)));

function toGoodsMap(pieces: string[]): GoodsMap {
  const pairs = pieces.map((piece) => piece.split(':'));
  return Object.fromEntries(pairs.map(([id, count]) => [id, unescapeCodes(count)]));
}

/** The goods of a mail's "1001:500|1002:10|", empty pieces left out. */
export const stringSplit = (text: string): GoodsMap => toGoodsMap(text.split('|').filter(Boolean));

/** The goods of "1001:500|1002:10". An empty piece gives an entry with an empty id and no count. */
export const OnceGoldSplit = (text: string): GoodsMap => toGoodsMap(text.split('|'));

export const SlicpForString = (text: string): string[] => text.split('|');

/** What a server reports as granted. */
export interface GrantedGoods {
  goodsInfoList: { goodsID: number; goodsCount: number }[];
  gold: number;
  gift: number;
  present: number;
}

const CARDS = [1201, 1202, 1203];

/** Shows granted goods in the reward popup: skill cards and currencies, nothing else. */
export function ShowItems({ goodsInfoList, gold, gift, present }: GrantedGoods) {
  const cards = goodsInfoList.filter(({ goodsID }) => CARDS.includes(goodsID));
  const currencies = [
    { goodsID: 1001, goodsCount: gold },
    { goodsID: 1002, goodsCount: gift },
    { goodsID: 1003, goodsCount: present },
  ];
  const list: RewardGoodsEntry[] = [...cards, ...currencies].filter(({ goodsCount }) => goodsCount > 0);
  if (list.length) showRewardLayer(list);
}

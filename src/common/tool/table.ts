import { log } from '~/engine/log';
import { readText } from '~/engine/resources';

/** A line of a text table: the value of each column, undefined if the line is too short. */
export type TableRecord = Record<string, string | undefined>;

/** The records of a table. Its first line names the columns. */
export function parseTable(text: string, separator = '|'): TableRecord[] {
  const [head = '', ...lines] = text.split('\n');
  const columns = head.split(separator);
  return lines.map((line) => {
    const values = line.split(separator);
    return Object.fromEntries(columns.map((column, index) => [column, values[index]]));
  });
}

/** Reads a table of the resource folder. One that can't be read is logged and counts as empty. */
export function loadText(path: string, separator = '|'): TableRecord[] {
  try {
    const records = parseTable(readText(path), separator);
    log.debug('文件加载完成', path);
    return records;
  } catch (error) {
    log.error(`读取文件失败  fileName = ${path} err =`, error);
    return [];
  }
}

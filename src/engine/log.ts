/** Members of records that no log may show. */
const SECRET = /pwd|password|session|token|thirdstr|^(loginsign|sign|phone_code)$/i;

/** A number named `code` is an answer's result, a text an SMS code. */
const isSecret = (key: string, value: unknown) => SECRET.test(key) || (key === 'code' && typeof value === 'string');

type Sink = Pick<Console, 'debug' | 'warn' | 'error'>;

/** Problems always show; everyday lines only when `verbose` is on, so that a shot costs no console line. */
class Log {
  verbose = false;
  sink: Sink = console;

  debug(...parts: unknown[]) {
    if (this.verbose) this.sink.debug(...parts);
  }
  warn(...parts: unknown[]) {
    this.sink.warn(...parts);
  }
  error(...parts: unknown[]) {
    this.sink.error(...parts);
  }
}
export const log = new Log();

/** Calls what may fail: it costs itself this call, and nothing that comes behind it. */
export function attempt<T>(what: string, run: () => T): T | undefined {
  try {
    return run();
  } catch (error) {
    log.error(`${what} failed:`, error);
    return undefined;
  }
}

/** Writes a record to the log. */
export function dump(value: unknown, title = '') {
  if (log.verbose) log.debug(`${title}dump数据 = ${describe(value)}`);
}

export const printTrace = () => log.debug(new Error('trace').stack);

/** JSON text: secrets masked, cycles cut, never throws. */
export function describe(value: unknown): string {
  const open: unknown[] = [];
  try {
    const text = JSON.stringify(value, function (this: unknown, key, member: unknown) {
      if (typeof member !== 'object' && isSecret(key, member)) return '***';
      if (typeof member === 'bigint') return String(member);
      if (typeof member !== 'object' || member === null) return member;
      while (open.length && open.at(-1) !== this) open.pop();
      if (open.includes(member)) return '(cycle)';
      open.push(member);
      return member;
    });
    return text ?? String(value);
  } catch {
    return '(unreadable)';
  }
}

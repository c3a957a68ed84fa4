/** Names of fields whose values must never be logged. */
const SECRET = /pwd|password|session|token|thirdstr|^(loginsign|sign|phone_code)$/i;

/** `code` as a number is the result of a request, as a text an SMS code. */
const isSecret = (key: string, value: unknown) => SECRET.test(key) || (key === 'code' && typeof value === 'string');

type Sink = Pick<Console, 'debug' | 'warn' | 'error'>;

/** Always writes warnings and errors; debug lines only with `verbose`, since every shot has some. */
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

/** Calls `run` and logs its error, so that the code after it still runs. */
export function attempt<T>(what: string, run: () => T): T | undefined {
  try {
    return run();
  } catch (error) {
    log.error(`${what} failed:`, error);
    return undefined;
  }
}

/** Writes a record to the log, if `verbose` is on. */
export function dump(value: unknown, title = '') {
  if (log.verbose) log.debug(`${title}dump数据 = ${describe(value)}`);
}

export const printTrace = () => log.debug(new Error('trace').stack);

/** A value as JSON for the log, with secrets masked and cycles cut. Never throws. */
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

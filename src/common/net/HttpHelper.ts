import { isAndroid, settings } from '~/config/settings';
import { log } from '~/engine/log';
import { type HttpRequest, ports } from '~/engine/ports';
import { type FormFields, formBody, getSignedPostBody } from './signing';

/** An answer of the web platform to a form or a get request. */
export interface FormAnswer {
  /** 0 means success; a number or a text. */
  code?: number | string;
  /** A message for the player. */
  msg?: string;
  /**
   * Set if the form must not show the message: a popup has already done it, or the player has chosen another account
   * meanwhile.
   */
  isShown?: boolean;
  [field: string]: unknown;
}

/** If `ok` is false the answer is unreadable, and `msg` says so. */
type Result<T> = [ok: true, answer: T] | [ok: false, answer: { msg: string }];
export type AnswerHandler<T> = (...result: Result<T>) => void;

/** Shown when a server doesn't answer. */
export const NO_ANSWER = '服务器没有响应，请检查网络后重试！';

const TIMEOUT = 5;
/** Seconds that a sign-in may take. Its answer may contain the only token that still signs the player in. */
export const SIGN_IN_TIMEOUT = 15;

export const isDone = ({ code }: FormAnswer) => String(code) === '0';

/** The address of a path on the web platform. */
export const serviceUrl = (path: string) => settings.httpType + settings.serverHost + path;

/**
 * Parses a JSON answer. A field that is null counts as missing. The parser's own error would quote the answer, which may
 * contain an order or a session.
 */
function readAnswer<T extends object>(text: string): Result<T> {
  try {
    const answer: T | undefined = JSON.parse(text, (_, value) => value ?? undefined);
    if (typeof answer === 'object') return [true, answer];
  } catch {}
  return [false, { msg: '服务器返回的数据无法识别' }];
}

async function send<T extends object>(request: HttpRequest, callback: AnswerHandler<T>, noAnswer?: () => void) {
  const headers: Record<string, string> = { 'Content-Type': 'application/x-www-form-urlencoded;' };
  if (isAndroid()) headers['Accept-Encoding'] = 'gzip,deflate';
  const answer = await ports.request({ ...request, headers }).catch(() => ({ status: 0, text: '' }));
  const result = answer.status >= 200 && answer.status <= 300 ? readAnswer<T>(answer.text) : undefined;
  // Logged without the query, which may contain a session or a token.
  if (!result?.[0]) log.warn(`${request.url.split('?', 1)[0]}: no usable answer, status ${answer.status}`);
  try {
    if (result) callback(...result);
    else noAnswer?.();
  } catch (error) {
    log.error('the handler of an answer failed:', error);
  }
}

/**
 * Requests to the web platform. The callback is called once, if an answer arrives. `noAnswer` is called if none does.
 */
export const HttpHelper = {
  get<T extends object = FormAnswer>(url: string, callback: AnswerHandler<T>, noAnswer?: () => void) {
    send({ method: 'GET', url, timeout: noAnswer && TIMEOUT }, callback, noAnswer);
  },

  /** Posts the fields as a form. Sign them with `signed(fields)`. */
  post<T extends object = FormAnswer>(
    url: string,
    fields: FormFields,
    callback: AnswerHandler<T>,
    noAnswer?: () => void,
    timeout = TIMEOUT,
  ) {
    this.postBody(url, formBody(fields), callback, noAnswer, timeout);
  },

  postBody<T extends object>(
    url: string,
    body: string,
    callback: AnswerHandler<T>,
    noAnswer?: () => void,
    timeout = TIMEOUT,
  ) {
    send({ method: 'POST', url, body, timeout }, callback, noAnswer);
  },

  // For callers outside the game: the phone app, host pages and the console

  /** Posts the fields as a signed service request. */
  post1<T extends object = FormAnswer>(url: string, fields: FormFields, callback: AnswerHandler<T>) {
    this.postBody(url, getSignedPostBody(fields), callback);
  },
};

import { log } from '~/engine/log';
import type { HttpRequest } from '~/engine/ports';

/** A request to the web platform, taken apart. */
interface WebRequest {
  query: Record<string, string>;
  /** The fields of a form post. */
  form: Record<string, string>;
  /** The body as it came. */
  body: string;
  /** Where it came from: what one client was allowed to do is not open to another. */
  from: string;
}

/** What stands at a path: a record goes out as JSON, a text as a page. */
export type Page = (request: WebRequest) => object | string;

interface WebAnswer {
  status: number;
  type: 'application/json' | 'text/html';
  text: string;
}

const json = (status: number, record: object): WebAnswer => ({
  status,
  type: 'application/json',
  text: JSON.stringify(record),
});

/** The fields of an address or a form. */
export const fieldsOf = (text: string) => Object.fromEntries(new URLSearchParams(text));

/** Answers a request from the table of pages. One that fails costs no other. */
export function answerRequest(pages: Record<string, Page>, { url, body = '' }: HttpRequest, from: string): WebAnswer {
  try {
    const { pathname, search } = new URL(url, 'http://localhost');
    if (!Object.hasOwn(pages, pathname)) return json(404, { code: 404, msg: 'Not Found' });
    const answer = pages[pathname]!({ query: fieldsOf(search), form: fieldsOf(body), body, from });
    return typeof answer === 'string' ? { status: 200, type: 'text/html', text: answer } : json(200, answer);
  } catch (error) {
    // Without what the error quotes: an address may hold a session.
    log.error('web platform:', error instanceof Error ? error.stack : error);
    return json(500, { code: 500, msg: 'Internal Server Error' });
  }
}

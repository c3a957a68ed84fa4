import { log } from '~/engine/log';
import type { HttpRequest } from '~/engine/ports';

/** A parsed request to the web platform. */
interface WebRequest {
  query: Record<string, string>;
  /** The fields of a form post. */
  form: Record<string, string>;
  /** The body, not parsed. */
  body: string;
  /** The client's address. A player who has signed in may change his account only from there. */
  from: string;
}

/** Answers one path: an object is sent as JSON, a string as HTML. */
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

/** Parses a query or a form. */
export const fieldsOf = (text: string) => Object.fromEntries(new URLSearchParams(text));

/** Answers a request from the table of pages. A page that fails doesn't stop the others. */
export function answerRequest(pages: Record<string, Page>, { url, body = '' }: HttpRequest, from: string): WebAnswer {
  try {
    const { pathname, search } = new URL(url, 'http://localhost');
    if (!Object.hasOwn(pages, pathname)) return json(404, { code: 404, msg: 'Not Found' });
    const answer = pages[pathname]!({ query: fieldsOf(search), form: fieldsOf(body), body, from });
    return typeof answer === 'string' ? { status: 200, type: 'text/html', text: answer } : json(200, answer);
  } catch (error) {
    // Logs the stack only: other fields of the error may contain an address with a session.
    log.error('web platform:', error instanceof Error ? error.stack : error);
    return json(500, { code: 500, msg: 'Internal Server Error' });
  }
}

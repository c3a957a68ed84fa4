import type { Page } from '../core/web';

/** What the web platform answers, by path. */
export const pages: Record<string, Page> = {};

import type { Page } from '../core/web';
import { orders } from './orders';
import { ownAccount } from './ownAccount';
import { signIns } from './signIns';
import { texts } from './texts';
import { wechatPages } from './wechat';

/** The answers of the web platform, by path. */
export const pages: Record<string, Page> = { ...texts, ...signIns, ...wechatPages, ...ownAccount, ...orders };

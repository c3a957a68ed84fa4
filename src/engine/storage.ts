import { log } from './log';
import { ports } from './ports';

/** If the store fails (full, forbidden), this is logged, and the game goes on without it. */
const keptIn = (port: 'store' | 'secrets') => ({
  get(key: string): string | null {
    try {
      return ports[port].getItem(key);
    } catch (error) {
      log.warn(`storage: "${key}" can't be read:`, error);
      return null;
    }
  },
  set(key: string, value: string) {
    try {
      ports[port].setItem(key, value);
    } catch (error) {
      log.warn(`storage: "${key}" can't be written:`, error);
    }
  },
  remove(key: string) {
    try {
      ports[port].removeItem(key);
    } catch (error) {
      log.warn(`storage: "${key}" can't be removed:`, error);
    }
  },
  /** A record that was stored as JSON; null if it is damaged. */
  getRecord(key: string): Record<string, unknown> | null {
    try {
      const record: unknown = JSON.parse(this.get(key) || 'null');
      return record && typeof record === 'object' ? { ...record } : null;
    } catch {
      log.warn(`storage: "${key}" is damaged`);
      return null;
    }
  },
});

/** The device's store of texts. */
export const storage = keptIn('store');
/** The same for tokens, which only this game on this device may read. */
export const secrets = keptIn('secrets');

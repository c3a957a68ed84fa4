import { log } from './log';
import { ports } from './ports';

/** The device's store of texts. A store that refuses (full, forbidden) is logged; the game goes on without it. */
export const storage = {
  get(key: string): string | null {
    try {
      return ports.store.getItem(key);
    } catch (error) {
      log.warn(`storage: "${key}" can't be read:`, error);
      return null;
    }
  },
  set(key: string, value: string) {
    try {
      ports.store.setItem(key, value);
    } catch (error) {
      log.warn(`storage: "${key}" can't be written:`, error);
    }
  },
  remove(key: string) {
    try {
      ports.store.removeItem(key);
    } catch (error) {
      log.warn(`storage: "${key}" can't be removed:`, error);
    }
  },
};

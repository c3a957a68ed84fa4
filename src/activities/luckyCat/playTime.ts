import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { storage } from '~/engine/storage';

/** Seconds of play after which the lucky cat can be called. */
export const PLAYED_ENOUGH = 600;

const key = () => `current_PlayTime${AccountInfo.userId}`;

/** The seconds played since the last call. An invalid number in the store counts as 0: it could never grow. */
export const loadPlayTime = () => Number(storage.get(key())) || 0;
export const savePlayTime = (seconds: number) => storage.set(key(), String(seconds));

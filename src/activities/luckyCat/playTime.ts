import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { storage } from '~/engine/storage';

/** Seconds at the tables after which the lucky cat calls money. */
export const PLAYED_ENOUGH = 600;

const key = () => `current_PlayTime${AccountInfo.userId}`;

/** How long the player has played since the last call. What is no number would never count up again. */
export const loadPlayTime = () => Number(storage.get(key())) || 0;
export const savePlayTime = (seconds: number) => storage.set(key(), String(seconds));

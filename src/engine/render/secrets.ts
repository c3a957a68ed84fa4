import { log } from '../log';
import type { TextStore } from '../ports';

interface Sealed {
  iv: BufferSource;
  data: ArrayBuffer;
}

const CIPHER = 'AES-GCM';

const resultOf = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });

/** Commits a write at once. Otherwise it would be lost if the player leaves the page now. */
const commit = ({ transaction }: IDBRequest) =>
  new Promise<void>((resolve, reject) => {
    transaction!.oncomplete = () => resolve();
    transaction!.onabort = () => reject(transaction!.error);
    transaction!.commit();
  });

/** This device's key. The browser encrypts with it, but never reveals it, not even to this program. */
async function keyFrom(database: IDBDatabase) {
  const keys = (mode: IDBTransactionMode) => database.transaction('keys', mode).objectStore('keys');
  const find = (): Promise<CryptoKey | undefined> => resultOf(keys('readonly').get(CIPHER));
  const known = await find();
  if (known) return known;
  const fresh = await crypto.subtle.generateKey({ name: CIPHER, length: 256 }, false, ['encrypt', 'decrypt']);
  // Another window may have added its key first.
  await resultOf(keys('readwrite').add(fresh, CIPHER)).catch(() => {});
  return (await find())!;
}

interface Secrets extends TextStore {
  /** Resolves when all texts are written. */
  written(): Promise<unknown>;
}

/** Opens this device's store of encrypted texts. Reads all of them now, and writes changes in the background. */
export async function openSecrets(): Promise<Secrets> {
  const opening = indexedDB.open('secrets', 1);
  opening.onupgradeneeded = () => ['keys', 'texts'].map((name) => opening.result.createObjectStore(name));
  const database = await resultOf(opening);
  const key = await keyFrom(database);
  const sealed = (mode: IDBTransactionMode) => database.transaction('texts', mode).objectStore('texts');

  const texts = new Map<string, string>();
  for (const name of await resultOf(sealed('readonly').getAllKeys())) {
    const { iv, data }: Sealed = await resultOf(sealed('readonly').get(name));
    const text = await crypto.subtle.decrypt({ name: CIPHER, iv }, key, data).catch(() => null);
    if (text) texts.set(String(name), new TextDecoder().decode(text));
  }

  let last: Promise<unknown> = Promise.resolve();
  const next = (write: () => Promise<unknown>) => {
    last = last.then(write).catch((error) => log.warn("a secret can't be stored:", error));
  };
  return {
    written: () => last,
    getItem: (name) => texts.get(name) ?? null,
    setItem(name, text) {
      if (texts.get(name) === text) return;
      texts.set(name, text);
      next(async () => {
        const iv = crypto.getRandomValues(new Uint8Array(12));
        const data = await crypto.subtle.encrypt({ name: CIPHER, iv }, key, new TextEncoder().encode(text));
        await commit(sealed('readwrite').put({ iv, data } satisfies Sealed, name));
      });
    },
    removeItem(name) {
      if (texts.delete(name)) next(() => commit(sealed('readwrite').delete(name)));
    },
  };
}

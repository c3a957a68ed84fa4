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

/** Ends a write at once: left to itself, its transaction would go with a page that is left now. */
const endOf = ({ transaction }: IDBRequest) =>
  new Promise<void>((resolve, reject) => {
    transaction!.oncomplete = () => resolve();
    transaction!.onabort = () => reject(transaction!.error);
    transaction!.commit();
  });

/** The one key of this device. The browser encrypts with it and gives it to nobody, not even to this program. */
async function keyFrom(database: IDBDatabase) {
  const keys = (mode: IDBTransactionMode) => database.transaction('keys', mode).objectStore('keys');
  const find = (): Promise<CryptoKey | undefined> => resultOf(keys('readonly').get(CIPHER));
  const known = await find();
  if (known) return known;
  const fresh = await crypto.subtle.generateKey({ name: CIPHER, length: 256 }, false, ['encrypt', 'decrypt']);
  // Another window may have been faster.
  await resultOf(keys('readwrite').add(fresh, CIPHER)).catch(() => {});
  return (await find())!;
}

interface Secrets extends TextStore {
  /** Resolves when all of them are written. */
  written(): Promise<unknown>;
}

/** Opens the texts that this device keeps encrypted. They are read at once and written in the background. */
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
    last = last.then(write).catch((error) => log.warn("a secret can't be kept:", error));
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
        await endOf(sealed('readwrite').put({ iv, data } satisfies Sealed, name));
      });
    },
    removeItem(name) {
      if (texts.delete(name)) next(() => endOf(sealed('readwrite').delete(name)));
    },
  };
}

/*
 * Runs packs against a faked page and network: the page's text lists the file sizes, and a stubbed
 * `fetch` decides what each try receives. `load` then goes through its tries and pauses up to the
 * call of `open`. Where pauses or timeouts have to pass, an interval moves `clock` on by a second
 * about every millisecond.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { clock } from './clock';
import { Pack } from './packs';

afterEach(() => vi.unstubAllGlobals());

test('a pack opens once all its files are loaded; failed ones are tried again, also by a later call', async () => {
  let isCut = true;
  const asked: string[] = [];
  const texts = { '/a.js': 'a'.repeat(30), '/b.js': 'b'.repeat(10) };
  const list = JSON.stringify({ play: { 'a.js': 30, 'b.js': 10 } });
  vi.stubGlobal('document', { getElementById: () => ({ textContent: list }) });
  vi.stubGlobal('fetch', async (url: keyof typeof texts) => {
    asked.push(url);
    if (isCut && url === '/b.js') throw new Error('no network');
    return new Response(texts[url]);
  });
  const open = vi.fn((files: string[]) => files);
  const pack = new Pack('play', open);
  const seconds = setInterval(() => clock.advance(1), 1);

  await expect(pack.load()).rejects.toThrow('no network');
  // One try, and three more after the pauses of 0.5, 2 and 4 seconds.
  expect(asked.filter((url) => url === '/b.js')).toHaveLength(4);
  // 30 of 40 bytes have arrived, hence 0.75. A lost network is no `GoneError`, so `isGone` stays
  // false.
  expect([pack.share, pack.isGone, open.mock.calls.length]).toEqual([0.75, false, 0]);

  isCut = false;
  const files = Object.values(texts);
  // Both calls get the same promise, so `open` runs once.
  expect(await Promise.all([pack.load(), pack.load()])).toEqual([files, files]);
  expect([pack.share, open.mock.calls.length]).toEqual([1, 1]);
  clearInterval(seconds);
});

test('a file with the wrong length is loaded again past the cache, and used if it has the same length again', async () => {
  vi.stubGlobal('document', { getElementById: () => ({ textContent: '{"play":{"a.js":30}}' }) });
  const seconds = setInterval(() => clock.advance(1), 1);
  // In the first row 15 is not 30, so the file is reloaded and then fits. In the second, 15 and 20
  // differ from 30 and from each other; the next 20 repeats the last wrong length and is accepted.
  for (const lengths of [
    [15, 30],
    [15, 20, 20],
  ]) {
    const caches: unknown[] = [];
    vi.stubGlobal('fetch', async (_: string, { cache }: RequestInit) => {
      caches.push(cache);
      return new Response('a'.repeat(lengths[caches.length - 1]!));
    });
    expect(await new Pack('play', ([text]) => text).load()).toHaveLength(lengths.at(-1)!);
    expect(caches).toEqual(['default', ...lengths.slice(1).map(() => 'reload')]);
  }
  clearInterval(seconds);
});

test('files that a newer version has replaced are not requested again', async () => {
  vi.stubGlobal('document', { getElementById: () => ({ textContent: '{"play":{"a.js":30}}' }) });
  const answers = {
    missing: new Response('', { status: 404 }),
    'a page in its place': new Response('<!doctype html>', { headers: { 'Content-Type': 'text/html; charset=utf-8' } }),
    'of another version': new Response('a'.repeat(30)),
  };
  // The first two answers end in a `GoneError`, which skips the pauses. The third has its 30
  // bytes, so `share` reaches 1 before `open` fails, and that sets `isGone` as well.
  for (const answer of Object.values(answers)) {
    const fetch = vi.fn(async () => answer);
    vi.stubGlobal('fetch', fetch);
    const pack = new Pack('play', () => Promise.reject(new Error('an import failed')));
    await expect(pack.load()).rejects.toThrow();
    expect([pack.isGone, fetch.mock.calls.length]).toEqual([true, 1]);
  }
});

test('a download is started again after a 503 and when it stalls, but not while it is slow', async () => {
  vi.stubGlobal('document', { getElementById: () => ({ textContent: '{"play":{"a.js":30}}' }) });
  /** Sends a third of the file every 5 seconds. */
  const sendParts = (count: number, signal: AbortSignal) =>
    new Response(
      new ReadableStream<Uint8Array>({
        start(stream) {
          // A real `fetch` breaks off its body on an abort. This stream must do so itself, or the
          // stalled read would never end.
          signal.onabort = () => stream.error(signal.reason);
          for (let part = 1; part <= count; part++) clock.after(5 * part, () => stream.enqueue(new Uint8Array(10)));
          if (count === 3) clock.after(16, () => stream.close());
        },
      }),
    );
  // The first try gets the 503. The second gets 10 bytes after 5 seconds, then nothing, and is
  // aborted 8 seconds later. The third takes 16 seconds, but its gaps of 5 stay below the timeout.
  const fetch = vi
    .fn((_: string, { signal }: { signal: AbortSignal }) => Promise.resolve(sendParts(3, signal)))
    .mockResolvedValueOnce(new Response('', { status: 503 }))
    .mockImplementationOnce(async (_, { signal }) => sendParts(1, signal));
  vi.stubGlobal('fetch', fetch);
  const seconds = setInterval(() => clock.advance(1), 1);
  // 30 and not 40: the 10 bytes of the stalled try are dropped.
  expect(await new Pack('play', ([text]) => text).load()).toHaveLength(30);
  expect(fetch).toHaveBeenCalledTimes(3);
  clearInterval(seconds);
});

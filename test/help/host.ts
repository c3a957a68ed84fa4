import { createReadStream, existsSync, mkdtempSync, rmSync, statSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { extname, join } from 'node:path';
import { createGzip } from 'node:zlib';
import { build, type Plugin } from 'vite';
import type { Settings } from '~/config/defaults';
import { settings } from '~/config/settings';
import { practice } from './practice';

const TYPES: Record<string, string> = { '.html': 'text/html', '.js': 'text/javascript', '.svg': 'image/svg+xml' };

/** Serves a build like a web host: compressed, and files with a hash in their names are cached for ever. */
async function serve(folder: string, headers: Record<string, string>) {
  const asked: string[] = [];
  const halves = new Set<string>();
  const server = createServer(({ url = '/' }, response) => {
    asked.push(url);
    const path = new URL(url, 'http://localhost').pathname;
    const file = join(folder, path === '/' ? 'index.html' : path);
    if (!existsSync(file)) return response.writeHead(404).end();
    response.writeHead(200, {
      ...headers,
      'Content-Type': TYPES[extname(file)] ?? 'text/plain',
      'Content-Encoding': 'gzip',
      'Cache-Control': path.startsWith('/assets/') ? 'max-age=31536000, immutable' : 'no-cache',
    });
    const isHalf = [...halves].some((name) => path.includes(name) && halves.delete(name));
    const end = isHalf ? statSync(file).size >> 1 : undefined;
    return createReadStream(file, { end }).pipe(createGzip()).pipe(response);
  });
  await new Promise<void>((resolve) => server.listen(0, resolve));
  const address = `http://localhost:${(server.address() as AddressInfo).port}/`;
  return { address, asked, halves, close: () => server.close() };
}

interface Hosting {
  /** Sent with each file. */
  headers?: Record<string, string>;
  /** Settings that differ from those for the practice servers. */
  change?(own: Settings): Partial<Settings>;
}

/**
 * Builds the game for its own practice servers, and serves it. `asked` lists all requests. Of a file named in `halves`
 * only the first half is sent, once.
 */
export async function hostGame(
  root = process.cwd(),
  plugins: Plugin[] = [],
  { headers = {}, change = () => ({}) }: Hosting = {},
) {
  const servers = await practice();
  const outDir = mkdtempSync(join(tmpdir(), 'build-'));
  const { env } = process;
  process.env = { ...env, NODE_ENV: 'production', VITE_SETTINGS: JSON.stringify({ ...settings, ...change(settings) }) };
  try {
    const configFile = join(root, 'vite.config.ts');
    await build({ root, configFile, logLevel: 'error', plugins, build: { outDir, emptyOutDir: true } });
  } finally {
    process.env = env;
  }
  const host = await serve(outDir, headers);
  return {
    ...host,
    async close() {
      host.close();
      rmSync(outDir, { recursive: true });
      await servers.close();
    },
  };
}

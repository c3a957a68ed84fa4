import { cpSync, readdirSync, readFileSync } from 'node:fs';
import { extname, join, relative } from 'node:path';
import type { Plugin } from 'vite';

const ROOT = join(import.meta.dirname, '../../src/resources');
const PICTURES = ['.svg', '.png'];
/** These are built into the program. */
const isSource = (file: string) => ['.ts', '.proto'].includes(extname(file));

/** Width and height from a picture's head. */
function sizeOf(file: string): [number, number] {
  if (extname(file) === '.svg') {
    const head = readFileSync(file, 'utf8').slice(0, 2000);
    const tag = /<svg[^>]*>/.exec(head)?.[0] ?? '';
    const member = (name: string) => Number(new RegExp(`\\s${name}="([\\d.]+)`).exec(tag)?.[1]);
    const box = /viewBox="[\d.-]+[ ,]+[\d.-]+[ ,]+([\d.]+)[ ,]+([\d.]+)"/.exec(tag);
    return [member('width') || Number(box?.[1]), member('height') || Number(box?.[2])];
  }
  const bytes = readFileSync(file);
  return [bytes.readUInt32BE(16), bytes.readUInt32BE(20)];
}

function index() {
  const pictures: Record<string, [string, number, number]> = {};
  const files: Record<string, string> = {};
  for (const entry of readdirSync(ROOT, { recursive: true, withFileTypes: true })) {
    if (!entry.isFile() || isSource(entry.name)) continue;
    const file = join(entry.parentPath, entry.name);
    const path = relative(ROOT, file).replaceAll('\\', '/');
    const name = path.slice(0, -extname(path).length);
    if (PICTURES.includes(extname(path))) pictures[name] = [path, ...sizeOf(file)];
    else files[name] = path;
  }
  return `export const pictures = ${JSON.stringify(pictures)};\nexport const files = ${JSON.stringify(files)};`;
}

function schemas() {
  const folder = join(ROOT, 'proto');
  const texts = readdirSync(folder).map((name) => [name, readFileSync(join(folder, name), 'utf8')]);
  return `export default ${JSON.stringify(Object.fromEntries(texts))};`;
}

const MODULES: Record<string, () => string> = { 'virtual:resources': index, 'virtual:schemas': schemas };

/** The index of the resource folder (paths, sizes of pictures) and the schema texts, as modules, and its files. */
export function resources(): Plugin {
  return {
    name: 'resources',
    resolveId: (id) => (id in MODULES ? `\0${id}` : undefined),
    load: (id) => MODULES[id.slice(1)]?.(),
    writeBundle: ({ dir }) =>
      cpSync(ROOT, dir!, { recursive: true, filter: (file) => !isSource(file) && !file.endsWith('proto') }),
    configureServer(server) {
      const renew = (file: string) => {
        if (!file.startsWith(ROOT)) return;
        for (const id of Object.keys(MODULES)) {
          const module = server.moduleGraph.getModuleById(`\0${id}`);
          if (module) server.moduleGraph.invalidateModule(module);
        }
      };
      server.watcher.on('add', renew).on('change', renew).on('unlink', renew);
    },
  };
}

import { readdirSync, readFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import type { Plugin, Rolldown } from 'vite';
import { engrave } from './pictures.ts';

const ROOT = join(import.meta.dirname, '../../src/resources');
const TEXTS = ['.txt', '.csv', '.proto'];
/** Large ones, which only a table needs: they come with the pictures. */
const LARGE_TEXTS = ['.json'];
const SOUNDS = ['.mp3', '.ogg'];
/** A table or a schema, which the practice servers read as well. */
export const isText = (file: string) => [...TEXTS, ...LARGE_TEXTS].includes(extname(file));
/** What the launcher and the login show: they do not wait for all the others. */
const FIRST = ['bg/login', 'bg/logo', 'head/head0', 'icon/settings', 'icon/service'].map((name) => `hall/${name}`);

/** The files of some kinds, by path without extension. */
function filesOf(kinds: string[]) {
  const paths = readdirSync(ROOT, { recursive: true, encoding: 'utf8' }).map((path) => path.replaceAll('\\', '/'));
  return paths
    .filter((path) => kinds.includes(extname(path)))
    .sort()
    .map((path) => ({ name: path.slice(0, -extname(path).length), path }));
}
const read = (path: string) => readFileSync(join(ROOT, path), 'utf8');

/** Width and height from a picture's head. */
function sizeOf(path: string) {
  const head = /<svg[^>]*>/.exec(read(path))?.[0] ?? '';
  const member = (name: string) => Number(new RegExp(`\\s${name}="([\\d.]+)"`).exec(head)?.[1]);
  return [member('width'), member('height')];
}

function index() {
  const pictures = Object.fromEntries(filesOf(['.svg']).map(({ name, path }) => [name, sizeOf(path)]));
  const sounds = filesOf(SOUNDS);
  return [
    ...sounds.map(({ path }, at) => `import sound${at} from '/src/resources/${path}?url';`),
    `export const pictures = ${JSON.stringify(pictures)};`,
    `export const sounds = {${sounds.map(({ name }, at) => `'${name}': sound${at}`)}};`,
  ].join('\n');
}

const textsOf = (kinds: string[]) =>
  JSON.stringify(Object.fromEntries(filesOf(kinds).map(({ name, path }) => [name, read(path)])));

function drawings(isWanted = (_name: string) => true) {
  const lines = filesOf(['.svg'])
    .filter(({ name }) => isWanted(name))
    .map(({ name, path }) => {
      try {
        // A text that is read when the picture is first shown; it holds neither backslashes nor single quotes.
        return `'${name}':'${JSON.stringify(engrave(read(path)).parts)}'`;
      } catch (error) {
        throw new Error(`src/resources/${path}: ${(error as Error).message}`);
      }
    });
  return `export default {${lines.join(',\n')}};`;
}

const MODULES: Record<string, (isNode?: boolean) => string> = {
  'virtual:resources': index,
  // Node draws nothing and fetches no pictures, so all texts come at once.
  'virtual:texts': (isNode) => `export default ${textsOf(isNode ? [...TEXTS, ...LARGE_TEXTS] : TEXTS)};`,
  'virtual:pictures': () => `${drawings()}\nexport const texts = ${textsOf(LARGE_TEXTS)};`,
  'virtual:firstPictures': () => drawings((name) => FIRST.includes(name)),
};

type Bundle = Rolldown.OutputBundle;
/** The chunks that hold one of these modules, with all that they need, by file name. */
function chunksWith(bundle: Bundle, ...modules: string[]) {
  const files = new Set<string>();
  const add = (file: string) => {
    const chunk = bundle[file];
    if (chunk?.type !== 'chunk' || files.has(file)) return;
    files.add(file);
    chunk.imports.forEach(add);
  };
  for (const chunk of Object.values(bundle))
    if (chunk.type === 'chunk' && modules.some((name) => chunk.moduleIds.some((id) => id.endsWith(name))))
      add(chunk.fileName);
  return files;
}

/** What the game fetches behind its first scene: the files of each pack, with their sizes. */
function packsOf(bundle: Bundle) {
  const first = chunksWith(bundle, '/src/main.ts');
  const sizes = (...modules: string[]) =>
    Object.fromEntries(
      [...chunksWith(bundle, ...modules)]
        .filter((file) => !first.has(file))
        .map((file) => [file, Buffer.byteLength((bundle[file] as Rolldown.OutputChunk).code)]),
    );
  return {
    program: sizes('/src/app/program.ts', '/src/common/audio/synthesiser.ts'),
    pictures: sizes('virtual:pictures'),
  };
}

/** The resource folder as modules, and the list of the packs for the page. */
export function resources(): Plugin {
  return {
    name: 'resources',
    resolveId: (id) => (id in MODULES ? `\0${id}` : undefined),
    load(id, options) {
      const name = id.slice(1);
      if (!(name in MODULES)) return undefined;
      // The page of `npm start` is one bundle, made anew when a file changes that it is said to come from.
      if (this.environment.config.isBundled) this.addWatchFile(ROOT);
      return MODULES[name]!(options?.ssr);
    },
    transformIndexHtml: {
      order: 'post',
      handler: (_, { bundle }) =>
        bundle && [
          {
            tag: 'script',
            attrs: { id: 'packs', type: 'application/json' },
            children: JSON.stringify(packsOf(bundle)),
          },
        ],
    },
  };
}

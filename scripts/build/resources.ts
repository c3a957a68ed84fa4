import { readdirSync, readFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import type { Plugin, Rolldown } from 'vite';
import type { RoutePoint } from '../../src/game/world/LineFish.ts';
import { packPoints } from '../../src/game/world/packedPoints.ts';
import { convertPicture } from './pictures.ts';

const ROOT = join(import.meta.dirname, '../../src/resources');
const TEXTS = ['.txt', '.csv', '.proto'];
const ROUTES = ['.json'];
const SOUNDS = ['.mp3', '.ogg'];
/** Whether a file is a table or a schema, which the practice servers read as well. */
export const isText = (file: string) => [...TEXTS, ...ROUTES].includes(extname(file));

/** The pictures of the launcher and the login. */
const FIRST = ['bg/login', 'bg/logo', 'head/head0', 'icon/settings', 'icon/service'].map((name) => `hall/${name}`);
/** The pictures of targets and their sky, which are hardly needed before a player sits at a table. */
const OF_TABLE = /^(feiji|eff_planes)\//;
/** Pictures are loaded when they are needed: with the first scene, with the hall, or last for the tables. */
const packOf = (name: string) => (FIRST.includes(name) ? 'first' : OF_TABLE.test(name) ? 'table' : 'pictures');

/** The files with these extensions, by path without extension. */
function filesOf(kinds: string[]) {
  const paths = readdirSync(ROOT, { recursive: true, encoding: 'utf8' }).map((path) => path.replaceAll('\\', '/'));
  return paths
    .filter((path) => kinds.includes(extname(path)))
    .sort()
    .map((path) => ({ name: path.slice(0, -extname(path).length), path }));
}
const read = (path: string) => readFileSync(join(ROOT, path), 'utf8');

/** Width and height from the first tag of an SVG. */
function sizeOfDrawing(path: string) {
  const head = /<svg[^>]*>/.exec(read(path))?.[0] ?? '';
  const member = (name: string) => Number(new RegExp(`\\s${name}="([\\d.]+)"`).exec(head)?.[1]);
  return [member('width'), member('height')];
}

/** Width and height from the header of a PNG. */
function sizeOfImage(path: string) {
  const bytes = readFileSync(join(ROOT, path));
  if (bytes.toString('latin1', 1, 4) !== 'PNG') throw new Error(`src/resources/${path} is no PNG`);
  return [bytes.readUInt32BE(16), bytes.readUInt32BE(20)];
}

function index() {
  const images = filesOf(['.png']);
  const pictures = Object.fromEntries([
    ...filesOf(['.svg']).map(({ name, path }) => [name, sizeOfDrawing(path)]),
    ...images.map(({ name, path }) => [name, sizeOfImage(path)]),
  ]);
  const sounds = filesOf(SOUNDS);
  return [
    ...images.map(({ path }, at) => `import image${at} from '/src/resources/${path}?url&no-inline';`),
    ...sounds.map(({ path }, at) => `import sound${at} from '/src/resources/${path}?url';`),
    `export const pictures = ${JSON.stringify(pictures)};`,
    `export const images = {${images.map(({ name }, at) => `'${name}': image${at}`)}};`,
    `export const sounds = {${sounds.map(({ name }, at) => `'${name}': sound${at}`)}};`,
  ].join('\n');
}

/** Resources as the game gets them: the name of each, and its text. */
type Entries = [name: string, text: string][];
const texts = (): Entries => filesOf(TEXTS).map(({ name, path }) => [name, read(path)]);
const routes = (): Entries =>
  filesOf(ROUTES).map(({ name, path }) => {
    const pack = (member: string, value: unknown) => (member === 'points' ? packPoints(value as RoutePoint[]) : value);
    return [name, JSON.stringify(JSON.parse(read(path)), pack)];
  });
/** The drawing steps of each picture, as JSON, which is parsed when the picture is first shown. */
const drawings = (pack: ReturnType<typeof packOf>): Entries =>
  filesOf(['.svg'])
    .filter(({ name }) => packOf(name) === pack)
    .map(({ name, path }) => {
      try {
        return [name, JSON.stringify(convertPicture(read(path)).parts)];
      } catch (error) {
        throw new Error(`src/resources/${path}: ${(error as Error).message}`);
      }
    });

const moduleOf = (entries: Entries) => `export default ${JSON.stringify(Object.fromEntries(entries))};`;
const MODULES: Record<string, (isNode?: boolean) => string> = {
  'virtual:resources': index,
  // Node draws nothing and fetches no packs, so all texts come at once.
  'virtual:texts': (isNode) => moduleOf(isNode ? [...texts(), ...routes()] : texts()),
  'virtual:firstPictures': () => moduleOf(drawings('first')),
};

/** Packs that are lists of resources, one a line. */
const PACKS: Record<string, () => Entries> = {
  pictures: () => drawings('pictures'),
  table: () => [...routes(), ...drawings('table')],
};
/** This works because no text contains a tab or a line break. */
const linesOf = (pack: string) =>
  PACKS[pack]!()
    .map((entry) => entry.join('\t'))
    .join('\n');

type Bundle = Rolldown.OutputBundle;
/** The file names of the chunks with these modules, in this order, and of all chunks that they import. */
function chunksWith(bundle: Bundle, ...modules: string[]) {
  const files = new Set<string>();
  const add = (file: string) => {
    const chunk = bundle[file];
    if (chunk?.type !== 'chunk' || files.has(file)) return;
    files.add(file);
    chunk.imports.forEach(add);
  };
  for (const name of modules)
    for (const chunk of Object.values(bundle))
      if (chunk.type === 'chunk' && chunk.moduleIds.some((id) => id.endsWith(name))) add(chunk.fileName);
  return files;
}

/** The packs that the game loads after its first scene: the files of each, with their sizes. */
type Packs = Record<string, Record<string, number>>;
/** In development the program is loaded as modules, and the server makes the other packs at each request. */
const served: Packs = Object.fromEntries(Object.keys(PACKS).map((pack) => [pack, { [`${pack}.txt`]: 0 }]));

function programsOf(bundle: Bundle): Packs {
  const first = chunksWith(bundle, '/src/main.ts');
  const sizes = (...modules: string[]) =>
    Object.fromEntries(
      [...chunksWith(bundle, ...modules)]
        .filter((file) => !first.has(file))
        .map((file) => [file, Buffer.byteLength((bundle[file] as Rolldown.OutputChunk).code)]),
    );
  const synthesiser = '/src/common/audio/synthesiser.ts';
  return { program: sizes('/src/app/program.ts', synthesiser), synthesiser: sizes(synthesiser) };
}

/** The resource folder as modules and packs, and the list of the packs for the page. */
export function resources(): Plugin {
  let packs = served;
  return {
    name: 'resources',
    resolveId: (id) => (id in MODULES ? `\0${id}` : undefined),
    load(id, options) {
      const name = id.slice(1);
      if (!(name in MODULES)) return undefined;
      // The page of `npm start` is one bundle, which is only rebuilt when a watched file changes.
      if (this.environment.config.isBundled) this.addWatchFile(ROOT);
      return MODULES[name]!(options?.ssr);
    },
    generateBundle(_, bundle) {
      // The page of `npm start` is a bundle as well, but gets its packs from the server.
      if (this.environment.mode !== 'build') return;
      packs = programsOf(bundle);
      for (const pack of Object.keys(PACKS)) {
        const source = linesOf(pack);
        const file = this.getFileName(this.emitFile({ type: 'asset', name: `${pack}.txt`, source }));
        packs[pack] = { [file]: Buffer.byteLength(source) };
      }
    },
    transformIndexHtml: {
      order: 'post',
      handler: () => [
        { tag: 'script', attrs: { id: 'packs', type: 'application/json' }, children: JSON.stringify(packs) },
      ],
    },
    configureServer({ middlewares }) {
      for (const pack of Object.keys(PACKS))
        middlewares.use(`/${pack}.txt`, (_, answer) => void answer.end(linesOf(pack)));
    },
  };
}

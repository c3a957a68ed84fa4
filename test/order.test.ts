import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path/posix';
import { expect, test } from 'vitest';

/** A folder imports only from those to its left. Folders that are missing in a line come before all others. */
const ORDER: Record<string, string> = {
  '.': 'src server test scripts',
  src: 'engine config common platform account shop user activities game hall login app',
  'src/engine': 'widgets render',
  'src/common': 'define tool net audio widget ui native datamodel goods broadcast guide',
  'src/platform': 'web sdk payment update',
  'src/account': 'form register binding password nickname',
  'src/shop': 'firstCharge vip skins packs exchange giftCode',
  'src/user': 'mail notices centre card settings rankings service',
  'src/activities':
    'skinPack sevenNights lottery reel flashSale winRace chargeOrder propPack share novice newPlayer festival ' +
    'midautumn cards fund investPlan discounts dayTasks limitGift doubleEleven signIn rescueCoins luckyCat tasks ' +
    'bounty richerRank',
  'src/game': 'popup guide robots weapons prizes envelopes',
  'src/game/weapons': 'crate meteor phoenix wingman',
  'src/game/prizes': 'moneyTree monkey mammon',
  'src/hall': 'guide rooms lobby envelopes',
  server: 'core hall game platform',
};
const ALIASES: Record<string, string> = { '~': 'src', '#server': 'server' };

/** May import from everywhere: it is generated, and contains only types. */
const TABLE = 'src/common/ui/screenNames.ts';

/** With the separators of imports, also on Windows. */
const files = ['src', 'server'].flatMap((folder) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .map((file) => join(folder, file.replaceAll('\\', '/')))
    .filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts') && file !== TABLE),
);

/** All paths after `from` or `import`, including types, re-exports and dynamic imports. */
const importsOf = (file: string) =>
  [...readFileSync(file, 'utf8').matchAll(/\b(?:from|import)\s*\(?\s*'([^']+)'/g)].map(([, name]) => name!);

/** The path that an import leads to; empty for a package. */
function pathOf(file: string, name: string) {
  if (name.startsWith('.')) return join(dirname(file), name);
  const [start = '', ...rest] = name.split('/');
  return start in ALIASES ? join(ALIASES[start]!, ...rest) : '';
}

/** Names the two folders if an import breaks the order. */
function faultsOf(file: string, target: string) {
  const [from, to] = [file.split('/'), target.split('/')];
  const depth = from.findIndex((name, index) => name !== to[index]);
  const row = ORDER[from.slice(0, depth).join('/') || '.']?.split(' ');
  // A file directly in the parent folder may import from all its folders.
  const isBeside = from.length === depth + 1;
  if (!row || isBeside || row.indexOf(to[depth]!) <= row.indexOf(from[depth]!)) return [];
  return `${from.slice(0, depth + 1).join('/')} imports ${to.slice(0, depth + 1).join('/')}: see ${file}`;
}

test('a folder imports only from those before it', () => {
  const targets = (file: string) => importsOf(file).map((name) => pathOf(file, name));
  const broken = files.flatMap((file) => targets(file).flatMap((target) => (target ? faultsOf(file, target) : [])));
  expect(broken).toEqual([]);
});

test('only the render folder imports the drawing library', () => {
  const drawing = files.filter((file) => importsOf(file).includes('pixi.js')).map(dirname);
  expect([...new Set(drawing)]).toEqual(['src/engine/render']);
});

import { createRequire } from 'node:module';
import type { CompatStatement } from '@mdn/browser-compat-data/types';
import { type ESTree, type Plugin, parseSync, Visitor } from 'vite';

/** The oldest browsers that the game runs in; the README names them, too. */
const OLDEST = { chrome: 92, firefox: 100, safari: 15 };
/** The name for all code that belongs to no library. */
const GAME = 'game';
/** Functions that libraries call only if they exist, and names that libraries also give to functions of their own. */
const HARMLESS = [
  ...['requestVideoFrameCallback', 'cancelVideoFrameCallback', 'convertToBlob', 'getPreferredCanvasFormat'],
  ...['captureStackTrace', 'resize', 'configure', 'format'],
];

/** For each owner and name, the browser versions that have it. */
type Features = Record<string, Record<string, { __compat?: CompatStatement }>>;

/**
 * The functions that every current browser has, but one of the oldest lacks: with their owner, like
 * `AbortSignal.timeout`, and also without, like `toSorted`, if no older function has that name.
 */
function newFunctions() {
  const { api, javascript }: { api: Features; javascript: { builtins: Features } } = createRequire(import.meta.url)(
    '@mdn/browser-compat-data',
  );
  const fresh = new Set<string>();
  const old = new Set<string>();
  for (const [owner, members] of [...Object.entries(api), ...Object.entries(javascript.builtins)])
    for (const [key, { __compat }] of Object.entries(members)) {
      const ages = Object.entries(OLDEST).map(([browser, oldest]) => {
        const known = [__compat?.support[browser as keyof typeof OLDEST] ?? []].flat();
        const since = known.find(({ flags, prefix, alternative_name }) => !flags && !prefix && !alternative_name);
        return Number.parseFloat(String(since?.version_added).replace('≤', '')) - oldest;
      });
      if (ages.some(Number.isNaN)) continue;
      const names = ages.some((age) => age > 0) ? fresh : old;
      const name = key.replace('_static', '');
      names.add(`${owner}.${name}`);
      if (name === key) names.add(name);
    }
  for (const name of old) fresh.delete(name);
  return fresh;
}

/** The functions that a package calls, each with the module that calls it, and those that it defines. */
class Calls {
  readonly called = new Map<string, string>();
  readonly own = new Set<string>();

  read(module: string, code: string) {
    const define = (key: ESTree.Node, value: ESTree.Node) => {
      if (key.type === 'Identifier' && value.type.includes('Function')) this.own.add(key.name);
    };
    new Visitor({
      CallExpression: ({ callee, optional }) => {
        if (callee.type !== 'MemberExpression' || callee.property.type !== 'Identifier' || optional) return;
        const { object, property } = callee;
        this.called.set(property.name, module);
        if (object.type === 'Identifier') this.called.set(`${object.name}.${property.name}`, module);
      },
      MethodDefinition: ({ key, value }) => define(key, value),
      Property: ({ key, value }) => define(key, value),
      AssignmentExpression: ({ left, right }) => {
        if (left.type === 'MemberExpression') define(left.property, right);
      },
    }).visit(parseSync(module, code).program);
  }
}

/** Ends the build if the game calls a function that one of the oldest browsers lacks, and names it. */
export function olderBrowsers(): Plugin {
  return {
    name: 'older-browsers',
    apply: 'build',
    config: () => ({ build: { target: Object.entries(OLDEST).map(([browser, version]) => browser + version) } }),
    generateBundle(_, bundle) {
      const packages = new Map([[GAME, new Calls()]]);
      for (const chunk of Object.values(bundle))
        for (const [id, { code }] of Object.entries(chunk.type === 'chunk' ? chunk.modules : {})) {
          const name = /.*node_modules\/((@[^/]+\/)?[^/]+)/.exec(id)?.[1] ?? GAME;
          const calls = packages.get(name) ?? new Calls();
          packages.set(name, calls);
          calls.read(id, code ?? '');
        }
      const fresh = newFunctions();
      // Functions that the game adds exist for its libraries as well.
      const added = new Set([...packages.get(GAME)!.own, ...HARMLESS]);
      const missing = [...packages.values()].flatMap(({ called, own }) =>
        [...called].filter(([name]) => {
          const last = name.slice(name.indexOf('.') + 1);
          return fresh.has(name) && !own.has(last) && !added.has(last);
        }),
      );
      if (!missing.length) return;
      const list = missing.map(([name, module]) => `\n  ${name}, called in ${module}`).join('');
      this.error(`Older browsers lack these functions. Add them in src/engine/older.ts, or don't use them:${list}`);
    },
  };
}

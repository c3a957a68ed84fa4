/*
 * Collects the prefab files below the source folder and writes an interface from each screen's
 * name to its component's type. The types come from matching the text of each prefab, without
 * running it, so the form of its export and import matters. A file that doesn't fit stops the run
 * before anything is written.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { posix } from 'node:path';

const SOURCES = 'src';
const TARGET = 'src/common/ui/screenNames.ts';

/** The type of the component that a prefab builds: its own class or an imported one. */
function screenType(file: string) {
  const text = readFileSync(file, 'utf8');
  const name = /export default prefab\(\s*(\w+)/.exec(text)?.[1];
  if (!name) throw new Error(`${file} does not end in "export default prefab(…)"`);
  // Excluding semicolons keeps the match within one import statement, which may span several
  // lines.
  const source = new RegExp(`import[^;]*\\b${name}\\b[^;]*from '([^']+)'`).exec(text)?.[1];
  const isLocal = text.includes(`export class ${name} `);
  if (!source && !isLocal) throw new Error(`${file}: where does ${name} come from? Export it or import it.`);
  // In src/hall/a.prefab.ts the source './b' becomes src/hall/b, then ~/hall/b. A class without an
  // import is taken from the prefab itself, whose path loses its .ts.
  const module = source?.startsWith('.') ? posix.join(posix.dirname(file), source) : (source ?? file.slice(0, -3));
  return `import('${module.replace(/^src\//, '~/')}').${name}`;
}

/** Writes the table of all screens, so that nobody has to list them. */
export function writeScreens() {
  const files = readdirSync(SOURCES, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.prefab.ts'))
    .map((file) => posix.join(SOURCES, file.replaceAll('\\', '/')))
    .sort();
  const screens = new Map<string, string>();
  for (const file of files) {
    const name = posix.basename(file, '.prefab.ts');
    // Folders are not part of the name, so a second file would silently replace the first in the
    // map.
    if (screens.has(name)) throw new Error(`two screens are called "${name}"; one is ${file}`);
    screens.set(name, screenType(file));
  }
  const lines = [...screens].map(([name, type]) => `  ${name}: ${type};\n`);
  writeFileSync(
    TARGET,
    `// Made by \`npm run prepare\` from all *.prefab.ts.
/** Every screen's component, by the name that opens it. */
export interface Screens {
${lines.join('')}}
export type ScreenName = keyof Screens;
`,
  );
  console.log(`${TARGET}: ${screens.size} screens`);
}

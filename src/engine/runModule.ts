/** Milliseconds that a module has to run. */
const TIMEOUT = 10_000;

declare global {
  /** A module that is run from its text calls this first. */
  var beginModule: (() => void) | undefined;
}

/**
 * Runs a module whose text is already loaded: in a browser that caches nothing, an import would download it again.
 * Resolves when the module has run or can't run any more. In the second case it may still be imported.
 *
 * Errors name the file and its lines and columns, so that a source map leads to the code.
 */
export function runModule(text: string, file: string) {
  const { url } = import.meta;
  const folder = url.slice(0, url.lastIndexOf('/') + 1);
  const script = document.createElement('script');
  script.type = 'module';
  // The imports get longer, so they move to the end: all other code has to keep its place.
  const [imports] = /^(import[^;]*;)*/.exec(text)!;
  const code = `${'beginModule();'.padEnd(imports.length)}${text.slice(imports.length)}\n${imports}`;
  // They are relative to the folder of this file, not to the page.
  script.text = `${code.replace(/\b(from|import\(?)"\.\//g, `$1"${folder}`)}\n//# sourceURL=${file}`;
  return new Promise<void>((resolve) => {
    const end = () => {
      // A module that starts only now fails at once, at its call of `beginModule`.
      globalThis.beginModule = undefined;
      resolve();
    };
    // A module runs without a pause, so this timeout fires after its last line.
    globalThis.beginModule = () => setTimeout(end);
    // An error resolves as well: the import that follows fails in the same way, and reports it.
    for (const fault of ['error', 'securitypolicyviolation'])
      addEventListener(fault, end, { capture: true, once: true });
    setTimeout(end, TIMEOUT);
    document.head.append(script);
  });
}

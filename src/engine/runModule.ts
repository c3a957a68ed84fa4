/** Milliseconds until a module that is silent is given up. */
const PATIENCE = 10_000;

declare global {
  /** A module that runs as a text calls this before all else. */
  var beginModule: (() => void) | undefined;
}

/**
 * Runs a module that has come as a text: an import would fetch it once more where the browser keeps nothing. Resolves
 * when it has run, and also if it can't: then it never will, and may be imported.
 */
export function runModule(text: string) {
  const { url } = import.meta;
  const folder = url.slice(0, url.lastIndexOf('/') + 1);
  const script = document.createElement('script');
  script.type = 'module';
  // What it imports lies beside this module, not beside the page.
  script.text = `beginModule();${text.replace(/\b(from|import\(?)"\.\//g, `$1"${folder}`)}`;
  return new Promise<void>((resolve) => {
    const end = () => {
      // Without this a module that comes too late breaks off at its first word.
      globalThis.beginModule = undefined;
      resolve();
    };
    // It runs in one go, so what it puts off here comes behind its last line.
    globalThis.beginModule = () => setTimeout(end);
    // A fault ends it as well: the import meets the same one, and tells it.
    for (const fault of ['error', 'securitypolicyviolation'])
      addEventListener(fault, end, { capture: true, once: true });
    setTimeout(end, PATIENCE);
    document.head.append(script);
  });
}

import { clock } from '../clock';
import { log } from '../log';
import { ports, type Socket } from '../ports';
import type { TextStyle } from '../text';
import { hasSize } from './fitWindow';
import { fontOf } from './painting/text';
import { openSecrets } from './secrets';

/** Seconds that a restart waits at most until all secrets are written. */
const WRITE_TIMEOUT = 1;

declare global {
  /** Defined in `index.html`. Returns whether a reload may help: each version is reloaded only once. */
  var mayRenew: undefined | (() => boolean);
}

/** Each text is measured only once, at this size, and its width is scaled. */
const MEASURED_SIZE = 100;
const widths = new Map<string, number>();
const context = document.createElement('canvas').getContext('2d')!;

function measureText(text: string, { size, bold }: TextStyle) {
  const key = `${bold ? 'b' : ''}\t${text}`;
  let width = widths.get(key);
  if (width === undefined) {
    context.font = fontOf({ size: MEASURED_SIZE, bold });
    width = context.measureText(text).width;
    if (widths.size > 5000) widths.clear();
    widths.set(key, width);
  }
  return (width * size) / MEASURED_SIZE;
}

function openSocket(url: string): Socket {
  const socket = new WebSocket(url);
  socket.binaryType = 'arraybuffer';
  const port: Socket = {
    onopen: null,
    onmessage: null,
    onerror: null,
    onclose: null,
    send: (bytes) => socket.send(new Uint8Array(bytes)),
    close: () => socket.close(),
  };
  socket.onopen = () => port.onopen?.();
  socket.onmessage = ({ data }) => {
    // The game's servers send no texts, and one of digits would be read as a length.
    if (data instanceof ArrayBuffer) port.onmessage?.(new Uint8Array(data));
  };
  socket.onerror = () => port.onerror?.();
  socket.onclose = () => port.onclose?.();
  return port;
}

async function copyText(text: string) {
  try {
    await navigator.clipboard.writeText(text);
    return true;
  } catch (error) {
    log.warn('clipboard refused:', error);
    return false;
  }
}

/** Pages without https have no clipboard. */
async function pasteText() {
  try {
    return (await navigator.clipboard?.readText?.()) ?? '';
  } catch (error) {
    log.warn('clipboard refused:', error);
    return '';
  }
}

function openWindow(url: string) {
  const page = window.open(url, '_blank');
  if (page) page.opener = null;
  return page;
}

/**
 * Opens an address in a new window. Browsers allow that only shortly after a tap. If one refuses, the next tap opens it.
 * Some report a refusal although they have opened it: then it opens twice.
 */
function openAddress(url: string) {
  if (!openWindow(url)) addEventListener('pointerup', () => openWindow(url), { once: true });
}

/** Resolves when all secrets are written. */
let written = (): Promise<unknown> => Promise.resolve();

/** Browsers encrypt only for pages that are loaded by https or from this machine. */
async function loadSecrets() {
  ports.keepsSecrets = false;
  if (!crypto.subtle) return;
  try {
    const opened = await openSecrets();
    ports.secrets = opened;
    written = opened.written;
    ports.keepsSecrets = true;
  } catch (error) {
    log.warn("this browser can't store secrets:", error);
  }
}

async function waitForSize() {
  while (!hasSize()) await new Promise((resolve) => addEventListener('resize', resolve, { once: true }));
}

async function reload() {
  await Promise.race([written(), clock.wait(WRITE_TIMEOUT)]);
  location.reload();
}

/** Connects the game's ports to the browser. */
export function browserPorts() {
  Object.assign(ports, {
    openSocket,
    measureText,
    windowOpening: waitForSize(),
    copyText,
    pasteText,
    openAddress,
    // A page may not close itself, so it becomes blank.
    endApp: () => location.replace('about:blank'),
    restartApp: reload,
    renewApp() {
      const mayHelp = globalThis.mayRenew?.() ?? false;
      if (mayHelp) void reload();
      return mayHelp;
    },
    vibrate: (seconds: number) => void navigator.vibrate?.(seconds * 1000),
  });
  try {
    ports.store = localStorage;
  } catch (error) {
    log.warn("this browser can't store anything:", error);
  }
  ports.secretsOpening = loadSecrets();
}

import { clock } from '../clock';
import { log } from '../log';
import { ports, type Socket } from '../ports';
import type { TextStyle } from '../text';
import { fontOf } from './painting/text';
import { openSecrets } from './secrets';

/** Seconds that a new start waits for what is still being written. */
const WRITING_PATIENCE = 1;

declare global {
  /** Stands in the page itself, which also needs it when the program has not come: once for each version it is true. */
  var mayRenew: undefined | (() => boolean);
}

/** Widths are measured once, at this size. */
const MEASURED = 100;
const widths = new Map<string, number>();
const context = document.createElement('canvas').getContext('2d')!;

function measureText(text: string, { size, bold }: TextStyle) {
  const key = `${bold ? 'b' : ''}\t${text}`;
  let width = widths.get(key);
  if (width === undefined) {
    context.font = fontOf({ size: MEASURED, bold });
    width = context.measureText(text).width;
    if (widths.size > 5000) widths.clear();
    widths.set(key, width);
  }
  return (width * size) / MEASURED;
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
    // A text is none of ours, and one of digits would pass for a length.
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

/** A page that came without https has no clipboard. */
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

/** Long after a tap browsers refuse; the next tap may open it. Some open it elsewhere and don't say so: that is all. */
function openAddress(url: string) {
  if (!openWindow(url)) addEventListener('pointerup', () => openWindow(url), { once: true });
}

/** Resolves when nothing that the game keeps would be lost with the page. */
let written = (): Promise<unknown> => Promise.resolve();

/** Browsers encrypt only for pages that came safely: by https or from this machine. */
async function bringSecrets() {
  ports.keepsSecrets = false;
  if (!crypto.subtle) return;
  try {
    const opened = await openSecrets();
    ports.secrets = opened;
    written = opened.written;
    ports.keepsSecrets = true;
  } catch (error) {
    log.warn('this browser keeps no secrets for the game:', error);
  }
}

async function reload() {
  await Promise.race([written(), clock.wait(WRITING_PATIENCE)]);
  location.reload();
}

/** Gives the game what a browser's page can do for it. */
export function browserPorts() {
  Object.assign(ports, {
    openSocket,
    measureText,
    copyText,
    pasteText,
    openAddress,
    // A page may not close itself: it goes blank, as a closed app does.
    endApp: () => location.replace('about:blank'),
    restartApp: reload,
    renewApp() {
      const isWorthIt = globalThis.mayRenew?.() ?? false;
      if (isWorthIt) void reload();
      return isWorthIt;
    },
    vibrate: (seconds: number) => void navigator.vibrate?.(seconds * 1000),
  });
  try {
    ports.store = localStorage;
  } catch (error) {
    log.warn('this browser keeps nothing for the game:', error);
  }
  ports.secretsOpening = bringSecrets();
}

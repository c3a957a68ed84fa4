import type { TextStyle } from './text';

/** A socket to a server, as the browser and Node both offer it. */
export interface Socket {
  onopen: (() => void) | null;
  onmessage: ((bytes: Uint8Array) => void) | null;
  onerror: (() => void) | null;
  onclose: (() => void) | null;
  send(bytes: Uint8Array): void;
  close(): void;
}

export interface HttpRequest {
  method: 'GET' | 'POST';
  url: string;
  headers?: Record<string, string>;
  body?: string;
  /** In seconds; without it the request waits for ever. */
  timeout?: number;
}

export type TextStore = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>;

/**
 * What the program needs from its surroundings. A browser page, a run without a screen and a test each set their own.
 */
interface Ports {
  random(): number;
  openSocket(url: string): Socket;
  /** The answer's status and text; rejects when no answer comes. */
  request(request: HttpRequest): Promise<{ status: number; text: string }>;
  measureText(text: string, style: TextStyle): number;
  store: TextStore;
  /** For tokens: a store that only this game can read, or memory. */
  secrets: TextStore;
  /** Whether `secrets` are still there after a restart; known once `secretsOpening` has resolved. */
  keepsSecrets: boolean;
  /** Resolves when `secrets` are open or can't be opened. Some browsers never answer. */
  secretsOpening: Promise<void>;
  /** Resolves when the window has a size. A hidden frame has none, nor has a web view that the app shows later. */
  windowOpening: Promise<void>;
  /** The screen as a PNG; undefined without a screen. */
  takePicture(): Promise<Blob | undefined>;
  copyText(text: string): Promise<boolean>;
  pasteText(): Promise<string>;
  openAddress(url: string): void;
  endApp(): void;
  restartApp(): void;
  /** Restarts because a newer version has replaced files of this one. False if a restart has not helped before. */
  renewApp(): boolean;
  vibrate(seconds: number): void;
}

function memoryStore(): TextStore {
  const entries = new Map<string, string>();
  return {
    getItem: (key) => entries.get(key) ?? null,
    setItem: (key, value) => void entries.set(key, value),
    removeItem: (key) => void entries.delete(key),
  };
}

/** Chinese characters are as wide as the font is high, most others a bit more than half of that. */
function estimateWidth(text: string, { size }: TextStyle) {
  let width = 0;
  for (const letter of text) width += letter.codePointAt(0)! > 0x2e7f ? size : size * 0.56;
  return width;
}

/** Works in browsers and in Node. */
async function request({ method, url, headers, body, timeout }: HttpRequest) {
  const signal = timeout ? AbortSignal.timeout(timeout * 1000) : undefined;
  const response = await fetch(url, { method, headers, body, signal });
  return { status: response.status, text: await response.text() };
}

/** The defaults, for runs without a screen. The code that starts the program replaces them. */
export const ports: Ports = {
  random: Math.random,
  openSocket: () => {
    throw new Error('no port "openSocket"');
  },
  request,
  measureText: estimateWidth,
  store: memoryStore(),
  secrets: memoryStore(),
  keepsSecrets: true,
  secretsOpening: Promise.resolve(),
  windowOpening: Promise.resolve(),
  takePicture: () => Promise.resolve(undefined),
  copyText: () => Promise.resolve(false),
  pasteText: () => Promise.resolve(''),
  openAddress: () => {},
  endApp: () => {},
  restartApp: () => {},
  renewApp: () => false,
  vibrate: () => {},
};

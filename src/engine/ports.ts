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
  /** Seconds; none waits for ever. */
  timeout?: number;
}

export type TextStore = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>;

/** What the world around the program does for it. A browser page, a headless run and a test each bring their own. */
interface Ports {
  random(): number;
  openSocket(url: string): Socket;
  /** The answer's status and text; rejects when no answer comes. */
  request(request: HttpRequest): Promise<{ status: number; text: string }>;
  measureText(text: string, style: TextStyle): number;
  store: TextStore;
  /** For tokens: kept where nobody else can read them, or in memory only. */
  secrets: TextStore;
  /** Whether they outlive the page, which is known at the end of `secretsOpening`. */
  keepsSecrets: boolean;
  secretsOpening: Promise<void>;
  /** The screen as a PNG; nothing without a screen. */
  takePicture(): Promise<Blob | undefined>;
  copyText(text: string): Promise<boolean>;
  pasteText(): Promise<string>;
  openAddress(url: string): void;
  endApp(): void;
  restartApp(): void;
  /** Starts anew because a newer version has taken files of this one away. False when that has not helped before. */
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

/** Browsers and Node ask in the same way. */
async function request({ method, url, headers, body, timeout }: HttpRequest) {
  const signal = timeout ? AbortSignal.timeout(timeout * 1000) : undefined;
  const response = await fetch(url, { method, headers, body, signal });
  return { status: response.status, text: await response.text() };
}

/** The headless values; whoever starts the program puts its own in their place. */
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
  takePicture: () => Promise.resolve(undefined),
  copyText: () => Promise.resolve(false),
  pasteText: () => Promise.resolve(''),
  openAddress: () => {},
  endApp: () => {},
  restartApp: () => {},
  renewApp: () => false,
  vibrate: () => {},
};

import { isAndroid, settings } from '~/config/settings';
import { log } from '~/engine/log';

export type NativeValue = string | number | boolean;
/** What a native method answers: a text or nothing. */
export type ReturnKind = 'S' | 'V';

/** The app's native side. A browser has none; whoever starts the program inside a shell sets it. */
export interface NativeHost {
  /** Calls a static method of a class. The signature tells Android's overloads apart; iOS has none. */
  call(className: string, method: string, args: NativeValue[], signature?: string): string | undefined;
}

const TEXT = 'Ljava/lang/String;';

function typeCode(value: NativeValue) {
  if (typeof value === 'string') return TEXT;
  if (typeof value === 'boolean') return 'Z';
  return Number.isSafeInteger(value) ? 'I' : 'F';
}

export const getMethodSignature = (kind: ReturnKind, ...args: NativeValue[]) =>
  `(${args.map(typeCode).join('')})${kind === 'S' ? TEXT : kind}`;

/** The road to the native side. Away from the Android app every call reaches nothing and answers an empty text. */
export const PlatformHelper = {
  host: null as NativeHost | null,

  isNativeAndroid: () => isAndroid() && settings.isNative,

  callStaticMethod(classPath: string, method: string, kind: ReturnKind, ...args: NativeValue[]): string {
    return this.callWithSignature(classPath, method, getMethodSignature(kind, ...args), ...args);
  },

  /** For a method whose signature does not follow from its arguments. */
  callWithSignature(classPath: string, method: string, signature: string, ...args: NativeValue[]): string {
    if (!this.isNativeAndroid()) return '';
    log.debug(`${classPath} : ${method} : ${signature}`);
    return this.host?.call(classPath, method, args, signature) ?? '';
  },
};

/** Makes the function that calls the static methods of one class. */
export const methodsOf =
  (classPath: string) =>
  (method: string, kind: ReturnKind, ...args: NativeValue[]) =>
    PlatformHelper.callStaticMethod(classPath, method, kind, ...args);

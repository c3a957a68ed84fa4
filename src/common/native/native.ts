import { isAndroid, isIos, settings } from '~/config/settings';
import { attempt, log } from '~/engine/log';
import type { AndroidMethods, IosMethods, NativeValue } from './appShell';

/** The result of a native method: a text (S) or nothing (V). */
type ReturnKind = 'S' | 'V';

// Taken from the tables in `appShell.ts`.
type KindOf<Method> = Method extends (...args: never[]) => string ? 'S' : 'V';
type ArgsOf<Method> = Method extends (...args: infer Args extends NativeValue[]) => unknown ? Args : never;

type AndroidClass = keyof AndroidMethods;
type IosClass = keyof IosMethods;

const TEXT = 'Ljava/lang/String;';

function typeCode(value: NativeValue) {
  if (typeof value === 'string') return TEXT;
  if (typeof value === 'boolean') return 'Z';
  return Number.isSafeInteger(value) ? 'I' : 'F';
}

export const getMethodSignature = (kind: ReturnKind, ...args: NativeValue[]) =>
  `(${args.map(typeCode).join('')})${kind === 'S' ? TEXT : kind}`;

/** Calls the native side. If a method fails or is missing, the result is '' and the game goes on. */
export const PlatformHelper = {
  isNativeAndroid: () => isAndroid() && settings.isNative,

  /** Does nothing outside of the Android app. */
  callStaticMethod<C extends AndroidClass, M extends keyof AndroidMethods[C] & string>(
    classPath: C,
    method: M,
    kind: KindOf<AndroidMethods[C][M]>,
    ...args: ArgsOf<AndroidMethods[C][M]>
  ): string {
    return this.isNativeAndroid() ? call(kind, classPath, method, args, getMethodSignature(kind, ...args)) : '';
  },

  /** The same for the iOS app, whose methods have no signatures. */
  callClassMethod<C extends IosClass, M extends keyof IosMethods[C] & string>(
    className: C,
    method: M,
    kind: KindOf<IosMethods[C][M]>,
    ...args: ArgsOf<IosMethods[C][M]>
  ): string {
    return isIos() && settings.isNative ? call(kind, className, method, args) : '';
  },
};

let hasWarned = false;

/** Calls the app and returns its text. Arguments and results are never logged: they may contain orders and tokens. */
function call(kind: ReturnKind, className: string, method: string, args: NativeValue[], signature?: string): string {
  const { appShell } = globalThis;
  if (!appShell?.call) {
    if (!hasWarned) log.warn('this app has no native side: nothing sets `appShell.call`');
    hasWarned = true;
    return '';
  }
  const name = `${className} : ${method} : ${signature ?? ''}`;
  log.debug(name);
  const text = attempt(name, () => {
    const answer = appShell.call?.(className, method, args, signature);
    if (typeof answer === 'string') return answer;
    if (kind === 'S' && settings.IS_DEVELOPMENT) log.warn(`no answer from ${name}`);
    return '';
  });
  return text ?? '';
}

/** Makes the function that calls the static methods of one class. It does nothing while `isWanted` is false. */
export const methodsOf =
  <C extends AndroidClass>(classPath: C, isWanted = () => true) =>
  <M extends keyof AndroidMethods[C] & string>(
    method: M,
    kind: KindOf<AndroidMethods[C][M]>,
    ...args: ArgsOf<AndroidMethods[C][M]>
  ): string =>
    isWanted() ? PlatformHelper.callStaticMethod(classPath, method, kind, ...args) : '';

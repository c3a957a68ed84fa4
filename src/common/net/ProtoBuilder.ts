import protobuf, { type Field, type Message, type Type } from 'protobufjs';
import { textsIn } from '~/engine/resources';
import { oneLine } from '../tool/format';
import type { Messages } from './messages';

/** The fields of a message to send; only required ones must be given. */
export type Sent<N extends keyof Messages> = Messages[N]['sent'];
/** The fields of a decoded message; missing ones have their defaults. */
export type Read<N extends keyof Messages> = Messages[N]['read'];
/** The last argument of send functions. It can be omitted if the message has no required fields. */
export type SendArguments<N extends keyof Messages> =
  Record<string, never> extends Sent<N> ? [fields?: Sent<N>] : [fields: Sent<N>];

// 64-bit numbers are plain numbers, since no count in this game exceeds 2^53.
protobuf.util.Long = null as never;
protobuf.configure();

const typesIn = (type: Type) => type.fieldsArray.map((field) => field.resolve().resolvedType);
/** The library would compile five functions for each type at its first message. These compile only the two in use. */
Object.assign(protobuf.Type.prototype, {
  encode(this: Type, ...given: Parameters<Type['encode']>) {
    const scope = { Writer: protobuf.Writer, types: typesIn(this), util: protobuf.util };
    this.encode = protobuf.encoder(this)(scope) as unknown as Type['encode'];
    return this.encode(...given);
  },
  decode(this: Type, ...given: Parameters<Type['decode']>) {
    const scope = { Reader: protobuf.Reader, types: typesIn(this), util: protobuf.util, C: this.ctor };
    this.decode = protobuf.decoder(this)(scope) as unknown as Type['decode'];
    return this.decode(...given);
  },
});

/** The root of all message schemas. */
export const ProtoBuilder = new protobuf.Root();

/** Parses all schemas, once. Field names are kept as written. */
export function loadSchemas() {
  if (ProtoBuilder.nestedArray.length) return;
  for (const [name, text] of textsIn('proto')) {
    try {
      protobuf.parse(text, ProtoBuilder, { keepCase: true });
    } catch (error) {
      throw new Error(`schema ${name}: ${(error as Error).message}`);
    }
  }
  ProtoBuilder.resolveAll();
}

export function encode<N extends keyof Messages>(name: N, ...[fields]: SendArguments<N>): Uint8Array {
  const { type } = coderOf(name);
  return type.encode(type.create(fields as Record<string, unknown>)).finish();
}

/** Decodes a message to a plain object that may be changed. Throws if the bytes are invalid. */
export function decode<N extends keyof Messages>(name: N, bytes: Uint8Array): Read<N> {
  const { type, read } = coderOf(name);
  return read(type.decode(bytes)) as Read<N>;
}

type Reader = (message: Message) => object;
interface Coder {
  type: Type;
  read: Reader;
}
const coders = new Map<string, Coder>();

function coderOf(name: string): Coder {
  let coder = coders.get(name);
  if (!coder) {
    const type = ProtoBuilder.lookupType(name);
    coder = { type, read: readerOf(type) };
    coders.set(name, coder);
  }
  return coder;
}

/** Creates the function that converts a decoded message to a plain object with all defaults. */
function readerOf(type: Type): Reader {
  const fields = type.fieldsArray.map((field) => ({ name: field.name, read: valueReader(field) }));
  return (message) => {
    const record: Record<string, unknown> = {};
    const values = message as unknown as Record<string, unknown>;
    for (const { name, read } of fields) record[name] = read(values[name]);
    return record;
  };
}

/** The fields that contain the name of a player. */
const PLAYER_NAME = /(nickName|luckPlayerName|ShareUserInfo\.name)$/i;

function valueReader(field: Field): (value: unknown) => unknown {
  const { resolvedType } = field;
  let one: (value: unknown) => unknown = (value) => value;
  if (resolvedType instanceof protobuf.Type) {
    // Looked up on first use, since a type may contain itself.
    const name = resolvedType.fullName.slice(1);
    one = (value) => (value ? coderOf(name).read(value as Message) : null);
  } else if (field.type === 'float') one = (value) => shortest(value as number);
  // A player writes his name himself, and all others see it.
  else if (field.type === 'string' && PLAYER_NAME.test(field.fullName)) one = (value) => oneLine(value as string);
  return field.repeated ? (value) => (value as unknown[]).map(one) : one;
}

/** Rounds a 32-bit float to the decimal that was sent: 9.9, not 9.899999618530273. */
function shortest(value: number): number {
  if (Number.isInteger(value) || !Number.isFinite(value)) return value;
  for (const digits of [7, 8]) {
    const rounded = Number(value.toPrecision(digits));
    if (Math.fround(rounded) === value) return rounded;
  }
  return value;
}

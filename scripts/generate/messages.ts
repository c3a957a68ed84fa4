/*
 * Turns protobuf schemas into a TypeScript interface that gives each message two shapes, one for
 * sending and one for reading. All schema texts are parsed into one root and resolved, then the
 * tree is walked for its message types, whose fields become lines of source text. One write at the
 * end replaces the target.
 */
import { writeFileSync } from 'node:fs';
import texts from 'virtual:texts';
import protobuf, { type Field, type ReflectionObject, type Type } from 'protobufjs';

const TARGET = 'src/common/net/messages.ts';

/** Every message type of the tree, by full name. */
function typesOf(parent: { nestedArray: ReflectionObject[] }): Type[] {
  return parent.nestedArray.flatMap((child) => {
    const own = child instanceof protobuf.Type ? [child] : [];
    // In protobufjs a Type is itself a Namespace, so messages declared inside another message are
    // found too.
    return child instanceof protobuf.Namespace ? [...own, ...typesOf(child)] : own;
  });
}

const nameOf = (type: ReflectionObject) => `'${type.fullName.slice(1)}'`;

function valueType(field: Field, side: 'sent' | 'read') {
  const { resolvedType } = field;
  // Enums and numeric types are not in this table and so end as number.
  let one = { bool: 'boolean', string: 'string', bytes: 'Uint8Array' }[field.type] ?? 'number';
  if (resolvedType instanceof protobuf.Type) one = `Messages[${nameOf(resolvedType)}]['${side}']`;
  if (field.repeated) return `${one}[]`;
  // Lists and scalars are never null; only a single message that isn't required can be, when read.
  const isNullable = side === 'read' && resolvedType instanceof protobuf.Type && !field.required;
  return isNullable ? `${one} | null` : one;
}

function members(type: Type, side: 'sent' | 'read') {
  const lines = type.fieldsArray.map((field) => {
    const mark = side === 'sent' && !field.required ? '?' : '';
    return `      ${field.name}${mark}: ${valueType(field, side)};\n`;
  });
  return lines.length ? `{\n${lines.join('')}    }` : 'Record<string, never>';
}

/** Writes the TypeScript types of all messages from the schema texts. */
export function writeMessages() {
  const root = new protobuf.Root();
  for (const [path, text] of Object.entries(texts))
    if (path.startsWith('proto/')) protobuf.parse(text, root, { keepCase: true });
  // Has to come before the types are written: it sets resolvedType, by which valueType recognises
  // messages.
  root.resolveAll();
  const types = typesOf(root).map((type) => {
    const [sent, read] = [members(type, 'sent'), members(type, 'read')];
    return `  ${nameOf(type)}: {\n    sent: ${sent};\n    read: ${read};\n  };\n`;
  });
  const head = '// Made by `npm run prepare` from src/resources/proto: change the schemas, not this file.\n';
  writeFileSync(TARGET, `${head}export interface Messages {\n${types.join('')}}\n`);
  console.log(`${TARGET}: ${types.length} messages`);
}

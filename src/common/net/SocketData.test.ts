/*
 * Checks the frames that mappedBuffer builds and how splitMessage takes them apart. The clock
 * stands still while the shared sample frames are built, so their time and signature are known.
 * Blocks that must be wrong under a correct checksum go through wrap, which bypasses mappedBuffer,
 * and read turns whatever is delivered into text. The log ends in mocks that are emptied after
 * each test, so a case sees only its own warnings.
 */
import { createHash } from 'node:crypto';
import { afterEach, expect, test, vi } from 'vitest';
import { settings } from '~/config/settings';
import { clock } from '~/engine/clock';
import { log } from '~/engine/log';
import { isSigned, mappedBuffer, splitMessage } from './SocketData';

const NOW = 1_767_225_600_123;
clock.date = () => NOW;
const map = Buffer.from(settings.byteMap, 'hex');
const warn = vi.fn();
const error = vi.fn();

log.sink = { debug: () => {}, warn, error };
afterEach(() => {
  vi.clearAllMocks();
});

const payload = (text: string) => new TextEncoder().encode(text);
const text = (bytes: Uint8Array) => new TextDecoder().decode(bytes);
const frame = (code: number, content = '') => mappedBuffer(code, payload(content))!;
/** Wraps a block in a valid frame, even if the block is wrong. */
function wrap(block: Uint8Array) {
  const head = Buffer.alloc(3);
  head.writeUInt16BE(block.length + 1);
  // Summed before the table is applied; storing the sum in a byte keeps its low 8 bits.
  head[2] = block.reduce((sum, byte) => sum + byte, 0);
  return Buffer.concat([head, block.map((byte) => map[byte]!)]);
}
/** The commands in a message, as "code:payload". */
function read(message: Uint8Array, accepts?: typeof isSigned) {
  const commands: string[] = [];
  splitMessage(message, (code, data) => commands.push(`${code}:${text(data)}`), accepts);
  return commands;
}

test('the bytes of a heartbeat', () => {
  const bytes = frame(0x010000);
  // With no payload the block is just its 71-byte head. The length field adds the checksum, giving
  // 72 or 0x48, and its own two bytes make 74.
  expect([...bytes.subarray(0, 2), bytes.length]).toEqual([0x00, 0x48, 74]);
  const block = Buffer.from([...bytes.subarray(3)].map((byte) => map.indexOf(byte)));
  expect(bytes[2]).toBe(block.reduce((sum, byte) => sum + byte, 0) % 256);
  expect(block.readUInt32BE(0)).toBe(NOW % 2 ** 32);
  expect(block.toString('latin1', 4, 36)).toBe(settings.SN);
  expect([...block.subarray(36, 39)]).toEqual([1, 0, 0]);
  // The signature covers the full time, although the block holds only 32 bits of it. Then come the
  // code 0x010000 in decimal, 65536, and 66 plus the payload length 0.
  const signed = createHash('md5').update(`${settings.SN}${NOW}6553666`).digest('hex');
  expect(block.toString('latin1', 39)).toBe(signed);
});

const damaged = frame(0x000200, 'damaged');
// Flips a bit within the serial number, so the checksum no longer matches.
damaged[20]! ^= 1;
const [one, two] = [frame(0x000100, 'one'), frame(0xff0000, 'two')];
const [ONE, TWO] = ['256:one', '16711680:two'];
const LENGTH = 'onSocketReceive: WebSocket length error!!!';
const REFUSED = "onSocketReceive: WebSocket unmappedBuffer's result is null!!!";
const REST = '数据没有解析完成不够一包数据';

test.each<[string, Uint8Array[], string[], string?]>([
  ['two frames', [one, two], [ONE, TWO]],
  ['more than 32767 bytes', [frame(0, 'x'.repeat(40_000))], [`0:${'x'.repeat(40_000)}`]],
  ['an incomplete second frame', [one, two.subarray(0, -1)], [ONE]],
  ['an incomplete first frame', [one.subarray(0, -1)], [], LENGTH],
  ['nothing', [], [], LENGTH],
  ['one byte', [Uint8Array.of(0)], [], LENGTH],
  ['a damaged frame before a valid one', [damaged, one], [], REFUSED],
  ['a damaged frame after a valid one', [one, damaged, two], [ONE], REFUSED],
  ['a length of 0', [Uint8Array.of(0, 0), one], [], REFUSED],
  ['a block without a complete head', [wrap(new Uint8Array(70)), one], [], REFUSED],
  ['two stray bytes at the end', [one, Uint8Array.of(0, 72)], [ONE], REST],
])('splits %s', (_, parts, commands, line) => {
  expect(read(Buffer.concat(parts))).toEqual(commands);
  // Without a warning the last entry is undefined, like the omitted fourth column.
  expect(warn.mock.calls.flat().at(-1)).toBe(line);
});

test('a payload that is too long is refused, and only its code is logged', () => {
  // 65463 + 71 + 1 is 65535, the most that the 16-bit length can hold.
  expect(mappedBuffer(0x000100, new Uint8Array(65_463))).toHaveLength(65_537);
  expect(mappedBuffer(0x000100, new Uint8Array(65_464))).toBeNull();
  expect(error).toHaveBeenCalledWith('0x000100: 65464 bytes do not fit into a frame');
});

const HOUR = 3_600_000;
test.each<[string, boolean, number, (block: Uint8Array) => void]>([
  ['a client', true, 0, () => {}],
  ['a client whose clock is an hour slow', true, HOUR, () => {}],
  ['a client whose clock is an hour fast', true, -HOUR, () => {}],
  ['a client whose clock began in 1970', true, NOW - HOUR, () => {}],
  ['a client whose clock is years fast', true, -50_000 * HOUR, () => {}],
  ['a client with another serial number', false, 0, (block) => block.fill(0x30, 4, 36)],
  ['a client with another signature', false, 0, (block) => block.fill(0x30, 39, 71)],
  ['another code with the same signature', false, 0, (block) => block.fill(1, 38, 39)],
  ['another time with the same signature', false, 0, (block) => block.fill(1, 3, 4)],
])('the servers accept %s: %s', (_, sound, later, change) => {
  // Decodes into a new block, so the shared frame stays intact. Since wrap computes a fitting
  // checksum after the change, the refusal must come from isSigned.
  const block = Uint8Array.from(one.subarray(3), (byte) => map.indexOf(byte));
  change(block);
  // The block was signed at NOW, so a later clock here makes the client look slow.
  clock.date = () => NOW + later;
  expect(read(wrap(block), isSigned)).toEqual(sound ? [ONE] : []);
});

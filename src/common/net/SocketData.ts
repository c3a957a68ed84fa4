import { md5 } from 'js-md5';
import { settings } from '~/config/settings';
import { clock } from '~/engine/clock';
import { log } from '~/engine/log';
import { CMD_FISH } from '../define/CMD_FISH';
import { CMD_GAME } from '../define/CMD_GAME';
import { CMD_HALL } from '../define/CMD_HALL';

/**
 * The frame of a command: length (2 bytes) and checksum (1), then the block: time (4), serial number (32), code (3),
 * signature (32) and the message. Each byte of the block is replaced by means of a fixed table.
 */
const SERVER_PACKAGE_HEAD_SIZE = 71;
const HEAD_SIZE = 3;
const SERIAL = 4;
const CODE = 36;
const SIGNATURE = 39;
/** The length field allows 65535 bytes, including the checksum and the block's head. */
const MAX_PAYLOAD = 0xffff - 1 - SERVER_PACKAGE_HEAD_SIZE;

const { SN } = settings;
const SEND_MAP = Uint8Array.from(settings.byteMap.match(/../g)!, (digits) => Number.parseInt(digits, 16));
const RESV_MAP = new Uint8Array(256);
SEND_MAP.forEach((mapped, byte) => {
  RESV_MAP[mapped] = byte;
});

export type Deliver = (code: number, payload: Uint8Array) => void;

export const formatCode = (code: number) => `0x${code.toString(16).padStart(6, '0')}`;

/** Logs the error's text only: the decoder's errors also contain the message, which may include secrets. */
export function logFailure(code: number, error: unknown) {
  log.error(`command ${formatCode(code)} failed:`, error instanceof Error ? error.stack : error);
}

const strays = new Set<string>();

/** Warns once for each code without a receiver: somebody forgot to add one. */
export function logStray(who: string, code: number) {
  const stray = `${who}: nobody takes ${formatCode(code)}`;
  if (!strays.has(stray)) log.warn(stray);
  strays.add(stray);
}

/** Not logged, since these are too frequent. */
const QUIET: number[] = [CMD_HALL.HEART_BEAT, CMD_GAME.HEART_BEAT, CMD_FISH.USER_FIRE, CMD_FISH.BIG_NET_CATCH_FISH];

/** Rounded down, since a test's clock may have fractions. */
const milliseconds = () => Math.floor(clock.date());

function signature(time: number, code: number, payloadLength: number) {
  return md5(`${SN}${time}${code}${66 + payloadLength}`);
}

/** Creates the frame of a command; null if the payload is too long. */
export function mappedBuffer(code: number, payload: Uint8Array): Uint8Array | null {
  if (payload.length > MAX_PAYLOAD) {
    log.error(`${formatCode(code)}: ${payload.length} bytes do not fit into a frame`);
    return null;
  }
  if (log.verbose && !QUIET.includes(code)) log.debug(`----send--wMainID----   ${formatCode(code)}`);
  const time = milliseconds();
  const blockLength = SERVER_PACKAGE_HEAD_SIZE + payload.length;
  const frame = new Uint8Array(HEAD_SIZE + blockLength);
  const view = new DataView(frame.buffer);
  const block = frame.subarray(HEAD_SIZE);

  view.setUint16(0, blockLength + 1);
  view.setUint32(HEAD_SIZE, time);
  writeText(block, SERIAL, SN);
  view.setUint8(HEAD_SIZE + CODE, code >> 16);
  view.setUint16(HEAD_SIZE + CODE + 1, code);
  writeText(block, SIGNATURE, signature(time, code, payload.length));
  block.set(payload, SERVER_PACKAGE_HEAD_SIZE);

  let sum = 0;
  for (let at = 0; at < blockLength; at++) {
    const byte = block[at]!;
    sum += byte;
    block[at] = SEND_MAP[byte]!;
  }
  frame[2] = sum;
  return frame;
}

function writeText(bytes: Uint8Array, at: number, text: string) {
  for (let index = 0; index < text.length; index++) bytes[at + index] = text.charCodeAt(index);
}

const readText = (bytes: Uint8Array, from: number, to: number) => String.fromCharCode(...bytes.subarray(from, to));

const readCode = (block: Uint8Array) => (block[CODE]! << 16) | (block[CODE + 1]! << 8) | block[CODE + 2]!;

/** Reads exactly one frame. Returns false for a damaged one, and delivers nothing. */
function unmappedBuffer(frame: Uint8Array, deliver: Deliver, accepts?: (block: Uint8Array) => boolean): boolean {
  if (frame.length < HEAD_SIZE) return false;
  const block = new Uint8Array(frame.length - HEAD_SIZE);
  let sum = 0;
  for (let at = 0; at < block.length; at++) {
    const byte = RESV_MAP[frame[HEAD_SIZE + at]!]!;
    block[at] = byte;
    sum += byte;
  }
  if ((sum & 0xff) !== frame[2] || (accepts && !accepts(block))) return false;
  return checkRecvBuffer(block, deliver);
}

/** The servers use another signature, so the client checks only the length of a block. */
function checkRecvBuffer(block: Uint8Array, deliver: Deliver): boolean {
  if (block.length < SERVER_PACKAGE_HEAD_SIZE) return false;
  const code = readCode(block);
  if (log.verbose && !QUIET.includes(code) && code !== CMD_FISH.FISH_SPAWN) {
    log.debug(`----receive--wMainID----  ${formatCode(code)}`);
  }
  deliver(code, block.subarray(SERVER_PACKAGE_HEAD_SIZE));
  return true;
}

/** A block contains the sender's time in milliseconds, modulo this: it starts again every 50 days. */
const ROUND = 2 ** 32;

/** Whether a client has signed this block; others are refused. The phone's clock may show any date since 1970. */
export function isSigned(block: Uint8Array): boolean {
  if (block.length < SERVER_PACKAGE_HEAD_SIZE || readText(block, SERIAL, CODE) !== SN) return false;
  const signed = readText(block, SIGNATURE, SERVER_PACKAGE_HEAD_SIZE);
  const isAt = (time: number) => signature(time, readCode(block), block.length - SERVER_PACKAGE_HEAD_SIZE) === signed;
  const now = milliseconds();
  const nearest = now - ((now - new DataView(block.buffer).getUint32(0)) | 0);
  for (let off = 0; off <= now; off += ROUND) if (isAt(nearest - off) || isAt(nearest + off)) return true;
  return false;
}

/** Splits a message into its frames. After a damaged frame the rest is dropped, since its length can't be trusted. */
export function splitMessage(message: Uint8Array, deliver: Deliver, accepts?: (block: Uint8Array) => boolean) {
  const view = new DataView(message.buffer, message.byteOffset, message.length);
  let at = 0;
  do {
    const end = at + 2 <= message.length ? at + 2 + view.getUint16(at) : Number.POSITIVE_INFINITY;
    if (end > message.length) {
      if (at === 0) log.warn('SocketPlatform', 'onSocketReceive: WebSocket length error!!!');
      return;
    }
    if (!unmappedBuffer(message.subarray(at, end), deliver, accepts)) {
      log.warn('SocketPlatform', "onSocketReceive: WebSocket unmappedBuffer's result is null!!!");
      return;
    }
    at = end;
  } while (message.length - at >= HEAD_SIZE);
  if (at < message.length) log.warn('数据没有解析完成不够一包数据');
}

import { type EventEmitter, once } from 'node:events';
import { createServer, type IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import { type WebSocket, WebSocketServer } from 'ws';
import type { Peer } from './client';
import type { Service } from './service';
import { answerRequest, type Page } from './web';

/** Far more than a client ever sends at once. */
const MAX_BYTES = 1 << 20;

/** A server that is listening. */
export interface Listening {
  port: number;
  /** Resolves when all connections are closed and the port is free. */
  close(): Promise<unknown>;
}

const closed = (emitter: EventEmitter) => new Promise((resolve) => emitter.once('close', resolve));

function peerOf(socket: WebSocket): Peer {
  const peer: Peer = {
    onMessage: null,
    onClose: null,
    send: (bytes) => socket.send(bytes),
    close: () => socket.close(),
  };
  socket.binaryType = 'nodebuffer';
  socket.on('message', (data: Buffer) => peer.onMessage?.(data));
  socket.on('close', () => peer.onClose?.());
  // Without a listener, an error would end the process. The close event follows anyway.
  socket.on('error', () => {});
  return peer;
}

export async function listenForCommands(host: string, wanted: number, service: Service): Promise<Listening> {
  const server = new WebSocketServer({ host, port: wanted, maxPayload: MAX_BYTES });
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  server.on('connection', (socket) => service.accept(peerOf(socket), port));
  const close = () => {
    const gone = Promise.all([server, ...server.clients].map(closed));
    for (const socket of server.clients) socket.terminate();
    server.close();
    return gone;
  };
  return { port, close };
}

/** Allows the page to read the answers: it comes from another port. */
const CORS = { 'Access-Control-Allow-Origin': '*', 'Access-Control-Allow-Headers': '*' };

async function readBody(incoming: IncomingMessage) {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of incoming) {
    size += chunk.length;
    if (size > MAX_BYTES) throw new Error('the body is too long');
    chunks.push(chunk);
  }
  return Buffer.concat(chunks).toString();
}

export async function listenForRequests(host: string, wanted: number, pages: Record<string, Page>): Promise<Listening> {
  const server = createServer(async (incoming, outgoing) => {
    const { method, url = '', socket } = incoming;
    if (method !== 'GET' && method !== 'POST') {
      outgoing.writeHead(204, CORS).end();
      return;
    }
    try {
      const request = { method, url, body: await readBody(incoming) };
      const { status, type, text } = answerRequest(pages, request, socket.remoteAddress ?? '');
      outgoing.writeHead(status, { ...CORS, 'Content-Type': `${type}; charset=utf-8` }).end(text);
    } catch {
      // The connection broke, or the body is too long: nobody waits for an answer.
      socket.destroy();
    }
  });
  server.listen(wanted, host);
  await once(server, 'listening');
  const close = () => {
    const gone = closed(server);
    server.close();
    server.closeAllConnections();
    return gone;
  };
  return { port: (server.address() as AddressInfo).port, close };
}

/*
 * Supplies in Node what a browser page would give the engine: sockets, built on `ws`, and a
 * running clock. The texts are added on import, but sockets work only once `headless` has been
 * called, so that must come before the first connection.
 */
import texts from 'virtual:texts';
import { WebSocket } from 'ws';
import { clock } from '~/engine/clock';
import { ports, type Socket } from '~/engine/ports';
import { addTexts } from '~/engine/resources';

addTexts(texts);

function openSocket(url: string): Socket {
  const socket = new WebSocket(url);
  const port: Socket = {
    onopen: null,
    onmessage: null,
    onerror: null,
    onclose: null,
    send: (bytes) => socket.send(bytes),
    close: () => socket.close(),
  };
  // The handlers are looked up at each event, so the engine can set them after it has received the
  // port.
  socket.on('open', () => port.onopen?.());
  socket.on('message', (data: Buffer) => port.onmessage?.(new Uint8Array(data)));
  socket.on('error', () => port.onerror?.());
  socket.on('close', () => port.onclose?.());
  return port;
}

/** Lets the client run in Node. */
export function headless() {
  ports.openSocket = openSocket;
}

/** Drives the clock by a timer, since no page draws frames. */
export function runClock(step = (seconds: number) => clock.advance(seconds)) {
  let last = performance.now();
  const timer = setInterval(() => {
    // Timers fire late, so the measured time is passed on: after 20 ms the step is 0.02 seconds,
    // not 0.016.
    const now = performance.now();
    step((now - last) / 1000);
    last = now;
  }, 16);
  return () => clearInterval(timer);
}

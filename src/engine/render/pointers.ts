import { touches } from '../touch';
import { screen } from './screen';

/** Reports fingers, the mouse and its wheel to the game, in design pixels, y up. */
export function listenToPointers(host: HTMLElement, canvas: HTMLCanvasElement, updateViews: () => void) {
  const place = (event: MouseEvent): [x: number, y: number] => {
    const { left, bottom } = host.getBoundingClientRect();
    return [(event.clientX - left) / screen.scale, (bottom - event.clientY) / screen.scale];
  };
  canvas.addEventListener('pointerdown', (event) => {
    if (event.button !== 0) return;
    // An edit box ends its editing before the tapped button reacts.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    canvas.setPointerCapture(event.pointerId);
    touches.start(event.pointerId, ...place(event));
  });
  canvas.addEventListener('pointermove', (event) => {
    // The page misses the end of a press that another window or a menu of the browser takes over.
    const isReleased = event.pointerType === 'mouse' && !(event.buttons & 1);
    if (isReleased) touches.cancel(event.pointerId);
    else touches.move(event.pointerId, ...place(event));
  });
  canvas.addEventListener('pointerup', (event) => {
    touches.end(event.pointerId, ...place(event));
    // Opens a tapped edit box at once: phones show their keyboard only for a focus within the tap's event.
    updateViews();
  });
  canvas.addEventListener('pointercancel', ({ pointerId }) => touches.cancel(pointerId));
  const turn = (event: WheelEvent) =>
    touches.wheel(...place(event), event.deltaX / screen.scale, event.deltaY / screen.scale);
  canvas.addEventListener('wheel', turn, { passive: true });
  canvas.addEventListener('contextmenu', (event) => event.preventDefault());
}

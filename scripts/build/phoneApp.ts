import type { Plugin } from 'vite';

/** Lets the page of `npm start` play in a pretended phone app, which is there before the program, as in a real one. */
export const phoneApp = (): Plugin => ({
  name: 'phone-app',
  apply: 'serve',
  transformIndexHtml: {
    order: 'pre',
    handler: () => [{ tag: 'script', attrs: { type: 'module', src: '/test/help/askedApp.ts' } }],
  },
});

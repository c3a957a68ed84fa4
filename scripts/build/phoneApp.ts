import type { Plugin } from 'vite';

/** Adds the simulated phone app to the page of `npm start`. Like a real app, it is there before the program. */
export const phoneApp = (): Plugin => ({
  name: 'phone-app',
  apply: 'serve',
  transformIndexHtml: {
    order: 'pre',
    handler: () => [{ tag: 'script', attrs: { type: 'module', src: '/test/help/askedApp.ts' } }],
  },
});

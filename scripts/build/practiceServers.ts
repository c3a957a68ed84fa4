import type { Plugin } from 'vite';

const PLAYERS = '.practice/players.json';

/** Runs the practice servers beside the page of `npm start`. */
export function practiceServers(): Plugin {
  return {
    name: 'practice-servers',
    apply: (_, { command, isPreview }) => command === 'serve' && !isPreview && !process.env.VITEST,
    configureServer(vite) {
      // Only with a page to play on: scripts that borrow the build's settings start their own servers.
      if (vite.config.server.middlewareMode) return;
      vite.httpServer?.once('listening', async () => {
        try {
          const { startServers } = (await vite.ssrLoadModule(
            '/server/start.ts',
          )) as typeof import('../../server/start');
          const { runClock } = (await vite.ssrLoadModule(
            '/server/headless.ts',
          )) as typeof import('../../server/headless');
          const servers = await startServers({ store: PLAYERS });
          const stopClock = runClock();
          vite.httpServer?.once('close', () => {
            stopClock();
            servers.close();
          });
        } catch (error) {
          vite.config.logger.error(`practice servers: ${(error as Error).message}`);
        }
      });
    },
  };
}

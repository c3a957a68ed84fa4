import type { Plugin } from 'vite';

const PLAYERS = '.practice/players.json';

/** Runs the practice servers beside the page of `npm start`. */
export function practiceServers(): Plugin {
  return {
    name: 'practice-servers',
    apply: (_, { command, isPreview }) => command === 'serve' && !isPreview && !process.env.VITEST,
    configureServer(vite) {
      // Scripts that borrow the build's settings have no page and no such server.
      vite.httpServer?.once('listening', async () => {
        try {
          const { startServers } = await vite.ssrLoadModule('/server/start.ts');
          const { runClock } = await vite.ssrLoadModule('/server/headless.ts');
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

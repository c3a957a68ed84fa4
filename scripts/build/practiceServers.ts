import { normalizePath, type Plugin, type ViteDevServer } from 'vite';
import { isText } from './resources.ts';

const PLAYERS = '.practice/players.json';

/** Starts the practice servers, reachable for the same devices as the page. */
async function start(vite: ViteDevServer) {
  const { server, logger } = vite.config;
  try {
    const { startServers } = await vite.ssrLoadModule('/server/start.ts');
    const { runClock } = await vite.ssrLoadModule('/server/headless.ts');
    const host = server.host === true ? '0.0.0.0' : server.host || 'localhost';
    // A restart keeps the ports, so that players of a build can return. It loads this file anew, but not the process.
    const kept = JSON.parse(process.env.PRACTICE_PORTS ?? '{}');
    const { close, ...listening } = await startServers({ host, store: PLAYERS, ...kept });
    const ports = JSON.stringify(listening);
    process.env.PRACTICE_PORTS = ports;
    if (server.host) logger.info('The practice servers serve the network, like the page.');
    const stopClock = runClock();
    // Ctrl+C would end the process at once, and lose what players won since they were last stored.
    const end = () => vite.close().finally(() => process.exit());
    process.on('SIGINT', end);
    return {
      ports,
      async close() {
        stopClock();
        await close();
        process.off('SIGINT', end);
      },
    };
  } catch (error) {
    logger.error(`practice servers: ${(error as Error).message}`);
    return undefined;
  }
}

/** Runs the practice servers beside the page of `npm start`. */
export function practiceServers(): Plugin {
  let servers: ReturnType<typeof start> | undefined;
  return {
    name: 'practice-servers',
    apply: (_, { command, isPreview }) => command === 'serve' && !isPreview && !process.env.VITEST,
    configureServer(vite) {
      const { config, environments, httpServer, listen, watcher } = vite;
      // Scripts that use this configuration serve no page, so they need no servers from here.
      if (!httpServer) return;
      // Vite prints the page's address after this, so it also waits for the practice servers.
      vite.listen = async (...place) => {
        servers = start(vite);
        await Promise.all([listen(...place), servers]);
        return vite;
      };
      // Restarts everything when a source file of the servers changes, since all sessions end with them.
      watcher.add(['server', 'src'].map((folder) => `${config.root}/${folder}`)).on('all', (_, file) => {
        // The file with the players changes all the time.
        const isTable = isText(file) && !file.endsWith('players.json');
        if (isTable || environments.ssr.moduleGraph.getModulesByFile(normalizePath(file))) vite.restart();
      });
    },
    async transformIndexHtml() {
      const ports = (await servers)?.ports;
      return ports && [{ tag: 'script', attrs: { id: 'practice', type: 'application/json' }, children: ports }];
    },
    closeServer: async () => (await servers)?.close(),
  };
}

// Runs a TypeScript program of this project in Node, with the build's own settings: node scripts/run.mjs FILE [arguments]
import { createServer } from 'vite';

const [file, ...args] = process.argv.slice(2);
const vite = await createServer({
  server: { middlewareMode: true, hmr: false, ws: false, watch: null },
  appType: 'custom',
  logLevel: 'warn',
  optimizeDeps: { noDiscovery: true },
});
let status = 0;
try {
  const { main } = await vite.ssrLoadModule(`/${file}`);
  status = (await main(args)) ?? 0;
} catch (error) {
  console.error(error);
  status = 1;
} finally {
  await vite.close();
}
process.exit(status);

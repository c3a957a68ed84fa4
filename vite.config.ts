import { defineConfig } from 'vitest/config';
import { olderBrowsers } from './scripts/build/browsers.ts';
import { phoneApp } from './scripts/build/phoneApp.ts';
import { practiceServers } from './scripts/build/practiceServers.ts';
import { resources } from './scripts/build/resources.ts';
import { checkedSettings } from './scripts/build/settings.ts';

export default defineConfig({
  plugins: [checkedSettings(), resources(), practiceServers(), phoneApp(), olderBrowsers()],
  publicDir: false,
  // A build works in any folder of its host.
  base: './',
  resolve: { alias: { '~': '/src', '#server': '/server' } },
  build: {
    // The libraries' licences require their notices wherever the game is served.
    license: { fileName: 'licenses.md' },
    rolldownOptions: {
      output: {
        // Keeps the names of classes in a production build, since the log contains them.
        keepNames: true,
        // The drawing library has its own file, which players keep when the game is updated. `entriesAware` leaves out
        // what the game never loads.
        codeSplitting: { groups: [{ name: 'pixi', test: /node_modules.pixi\.js/, entriesAware: true }] },
      },
    },
  },
  test: {
    include: ['{src,server,test}/**/*.test.ts'],
    globalSetup: 'test/help/browserPath.ts',
    setupFiles: ['test/help/setup.ts'],
    // The cache notices new files only for a plain `import.meta.glob(`, without type arguments.
    experimental: { fsModuleCache: true },
    // Long enough for every test on a busy machine. Whatever waits in a test has a shorter timeout of its own.
    testTimeout: 600_000,
    hookTimeout: 600_000,
  },
});

import { defineConfig } from 'vitest/config';
import { olderBrowsers } from './scripts/build/browsers.ts';
import { phoneApp } from './scripts/build/phoneApp.ts';
import { practiceServers } from './scripts/build/practiceServers.ts';
import { resources } from './scripts/build/resources.ts';
import { checkedSettings } from './scripts/build/settings.ts';

export default defineConfig({
  plugins: [checkedSettings(), resources(), practiceServers(), phoneApp(), olderBrowsers()],
  publicDir: false,
  // A build can lie in any folder of its host.
  base: './',
  resolve: { alias: { '~': '/src', '#server': '/server' } },
  build: {
    // The libraries' licences ask for their notices wherever the game is served.
    license: { fileName: 'licenses.md' },
    // Names of classes are said in the log, in a production build as well.
    rolldownOptions: { output: { keepNames: true } },
  },
  test: {
    include: ['{src,server,test}/**/*.test.ts'],
    globalSetup: 'test/help/browserPath.ts',
    setupFiles: ['test/help/setup.ts'],
    // New files are only seen behind a plain `import.meta.glob(`: where that is typed, the cache doesn't know it.
    experimental: { fsModuleCache: true },
    // No test is too slow for a busy machine; what waits in vain says so by itself, and earlier.
    testTimeout: 600_000,
    hookTimeout: 600_000,
  },
});

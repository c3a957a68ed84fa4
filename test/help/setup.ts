import { vi } from 'vitest';
import { headless } from '#server/headless';

headless();

// Lets every test read the calls, `vi.mocked(showTips).mock.calls`. The functions still work.
vi.mock(import('~/common/ui/screens'), { spy: true });

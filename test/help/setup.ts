import { vi } from 'vitest';
import { headless } from '#server/headless';

headless();

// Any test can ask what the player was told and where he was led, `vi.mocked(showTips).mock.calls`; it happens as well.
vi.mock(import('~/common/ui/screens'), { spy: true });

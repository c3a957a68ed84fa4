import { headless } from '#server/headless';

headless();

import type { Feature } from '../core/answers';
import { Service } from '../core/service';

/** The answers of all files in this folder, exported by default. */
const features: Record<string, Feature> = import.meta.glob(['./*.ts', '!./index.ts'], {
  eager: true,
  import: 'default',
});
for (const [file, feature] of Object.entries(features))
  if (!feature) throw new Error(`server/hall: ${file} has no default export with its answers`);

export const hall = new Service('hall', Object.values(features));

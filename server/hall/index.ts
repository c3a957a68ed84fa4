import type { Feature } from '../core/answers';
import { Service } from '../core/service';

/** By their files: each exports its answers by default. */
const features: Record<string, Feature> = import.meta.glob(['./*.ts', '!./index.ts'], {
  eager: true,
  import: 'default',
});
for (const [file, feature] of Object.entries(features))
  if (!feature) throw new Error(`server/hall: ${file} exports no answers by default`);
const { './nodes.ts': nodes, ...others } = features;

/** The hall server. Where the rooms are it tells last: the client takes that for the end of the login. */
export const hall = new Service('hall', [...Object.values(others), nodes]);

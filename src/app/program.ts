import '~/game/animations';
import { addPrefabs } from '~/common/ui/screens';

export { Hall } from './Hall';

/** Everything behind the first scene, in one piece: from here on nothing that opens asks the network. */
addPrefabs(import.meta.glob('/src/**/*.prefab.ts', { eager: true }));

import texts from 'virtual:texts';
import '~/game/animations';
import { addPrefabs } from '~/common/ui/screens';
import { addTexts } from '~/engine/resources';

export { Hall } from './Hall';

addTexts(texts);
/** Everything behind the first scene, in one piece: from here on nothing that opens asks the network. */
addPrefabs(import.meta.glob('/src/**/*.prefab.ts', { eager: true }));

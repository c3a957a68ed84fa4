import texts from 'virtual:texts';
import '~/game/animations';
import { addPrefabs } from '~/common/ui/screens';
import { addTexts } from '~/engine/resources';
import { Hall } from './Hall';
import { handover } from './handover';

export { Hall };

addTexts(texts);
/** Everything behind the first scene, in one piece: from here on nothing that opens asks the network. */
addPrefabs(import.meta.glob('/src/**/*.prefab.ts', { eager: true }));
handover.Hall = Hall;

import texts from 'virtual:texts';
import '~/game/animations';
import { addPrefabs } from '~/common/ui/screens';
import { addTexts } from '~/engine/resources';
import { Hall } from './Hall';
import { handover } from './handover';

export { Hall };

addTexts(texts);
/** All screens are part of the program, so that opening one never waits for the network. */
addPrefabs(import.meta.glob('/src/**/*.prefab.ts', { eager: true }));
handover.Hall = Hall;

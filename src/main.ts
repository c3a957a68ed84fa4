import './engine/older';
import firstPictures from 'virtual:firstPictures';
import { PagePlayer } from './common/audio/PagePlayer';
import { storeEarlyCalls } from './common/native/earlyCalls';
import { goBack } from './common/ui/back';
import { addPrefabs, loadScene } from './common/ui/screens';
import { settings } from './config/settings';
import { log } from './engine/log';
import { listenToBack, startPage } from './engine/render/page';
import { addPictures } from './engine/resources';
import { speaker } from './engine/sound';

/** The first scene, and the messages that it may show. */
addPrefabs(
  import.meta.glob(['/src/app/launcher.prefab.ts', '/src/common/ui/tips/{tip,popNormalWindow}.prefab.ts'], {
    eager: true,
  }),
);

addPictures(firstPictures);

/** If anything fails here, the page itself shows it: see `index.html`. */
async function start() {
  log.verbose = settings.IS_SHOW_LOG;
  speaker.player = new PagePlayer();
  await startPage(document.getElementById('game')!);
  listenToBack(goBack);
  // `npm run shots` opens this page to take pictures of the screens.
  if (import.meta.env.DEV && location.search === '?shots') await import('./shots');
  else if (import.meta.env.DEV && location.search === '?scene=gameLayer') (await import('./app/visit')).visitAsGuest(0);
  else loadScene('launcher');
  document.getElementById('loading')!.remove();
}

// The app may get the phone's back key before the program has published its functions.
Object.assign(globalThis, { goBack });
storeEarlyCalls();
void start();

import { PagePlayer } from './common/audio/PagePlayer';
import { loadScene, preloadPrefab } from './common/ui/screens';
import { settings } from './config/settings';
import { log } from './engine/log';
import { startPage } from './engine/render/page';
import { speaker } from './engine/sound';

/** The first scene, and what tells the player why it goes no further: there may be no network to fetch it by then. */
const FIRST = ['launcher', 'tip', 'popNormalWindow'];

/** Whatever fails here is told by the page itself. */
async function start() {
  log.verbose = settings.IS_SHOW_LOG;
  speaker.player = new PagePlayer();
  await Promise.all([startPage(document.getElementById('game')!), ...FIRST.map(preloadPrefab)]);
  // A picture of every screen is taken with `npm run shots`, which names them one by one.
  if (import.meta.env.DEV && location.search === '?shots') await import('./shots');
  else if (import.meta.env.DEV && location.search === '?scene=gameLayer') (await import('./app/visit')).visitAsGuest(0);
  else if (!(await loadScene('launcher'))) throw new Error('no first scene');
  document.getElementById('loading')!.remove();
}

void start();

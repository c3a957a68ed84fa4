import { PagePlayer } from './common/audio/PagePlayer';
import { loadScene } from './common/tool/ui';
import { startPage } from './engine/render/page';
import { speaker } from './engine/sound';

speaker.player = new PagePlayer();
await startPage(document.getElementById('game')!);
// A picture of every screen is taken with `npm run shots`, which names them one by one.
if (import.meta.env.DEV && location.search === '?shots') await import('./shots');
else if (import.meta.env.DEV && location.search === '?scene=gameLayer') (await import('./hall/visit')).visitAsGuest(0);
else await loadScene('launcher');

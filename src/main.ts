import { PagePlayer } from './common/audio/PagePlayer';
import { loadScene, preloadPrefab } from './common/tool/ui';
import { log } from './engine/log';
import { startPage } from './engine/render/page';
import { speaker } from './engine/sound';

const loading = document.getElementById('loading')!;

async function start() {
  speaker.player = new PagePlayer();
  // Both are on their way at once.
  void preloadPrefab('launcher').catch(() => {});
  await startPage(document.getElementById('game')!);
  // A picture of every screen is taken with `npm run shots`, which names them one by one.
  if (import.meta.env.DEV && location.search === '?shots') await import('./shots');
  else if (import.meta.env.DEV && location.search === '?scene=gameLayer')
    (await import('./hall/visit')).visitAsGuest(0);
  else if (!(await loadScene('launcher'))) throw new Error('no first scene');
  loading.remove();
}

start().catch((error) => {
  log.error('start failed:', error);
  loading.textContent = '游戏加载失败，点击屏幕重试';
  addEventListener('click', () => location.reload());
});

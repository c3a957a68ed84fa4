/*
 * Checks that urgent hall messages open the notice board, and that its tabs lead to the right
 * pages.
 */
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { SMT_EJECT } from '~/common/define/systemMessages';
import { loadScene } from '~/common/ui/screens';
import { director } from '~/engine/director';
import { WebView } from '~/engine/widgets/webView';
import { arrive } from '../../../test/help/arrive';
import { find } from '../../../test/help/find';
import { connect, play, prepare, read, signIn, tap } from '../../../test/help/visitor';

beforeAll(prepare);
beforeEach(() => {
  connect(1);
  return signIn().signOut;
});
/**
 * Keeps what follows game_news in the address, such as .php?type=6&is_top=1. There is one entry
 * for each web view on the stage, so the result also tells how many boards are open.
 */
const pages = () => director.stage.getComponentsInChildren(WebView).map(({ url }) => url.replace(/^.*game_news/, ''));

test('urgent messages open one notice board, and its tabs show pages of the platform', async () => {
  loadScene('hallLayer');
  await play(0.5);
  // Two messages arrive in a row, yet the single page below proves that one board opened.
  for (const msg of ['one', 'two']) arrive(CMD_HALL.SYSTEM_MESSAGE, { type: SMT_EJECT, msg });
  await read('最新公告');
  expect(pages()).toEqual(['.php?type=6&is_top=1']);
  await tap('热门活动');
  expect(pages()).toEqual(['.php?type=7&is_top=1']);
  await tap('close');
  await play(0.2);
  expect(find('热门活动')).toBeNull();
});

import { readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, onTestFinished, test } from 'vitest';
import { browse, SMALL } from './help/browser';
import { eyes, read, tap } from './help/fingers';
import { hostGame } from './help/host';
import { until } from './help/practice';

/** The policy of the README, for hosts of this machine: names below "localhost" lead back to it. */
function policy() {
  const [line = ''] = /default-src .*/.exec(readFileSync('README.md', 'utf8')) ?? [];
  return line
    .replace(/https:/g, 'http:')
    .replace(/wss:/g, 'ws:')
    .replace(/[A-Z]{4,}(:\*)?/g, (name) => `${name.replace(':*', '').toLowerCase()}.localhost:*`);
}

test('behind the content policy of the README everything can be opened and seen, each thing on its own host', async () => {
  /** Any picture. */
  let head: Buffer | undefined;
  let heads = 0;
  const headHost = createServer((_, response) => {
    heads++;
    response.writeHead(200, { 'Content-Type': 'image/png', 'Access-Control-Allow-Origin': '*' }).end(head);
  });
  await new Promise<void>((resolve) => headHost.listen(0, resolve));
  onTestFinished(() => void headHost.close());
  const host = await hostGame(undefined, [eyes], {
    headers: { 'Content-Security-Policy': policy() },
    change({ serverHost }) {
      const [, port] = serverHost.split(':');
      return {
        serverHost: `platform.localhost:${port}`,
        loginHost: 'game.localhost',
        wechatApi: `http://wechat.localhost:${port}`,
        customerService: `http://service.localhost:${port}/chat.html`,
      };
    },
  });
  onTestFinished(host.close);
  const { page, problems, close } = await browse(host.address, SMALL);
  onTestFinished(close);
  /** Waits until a frame of the platform shows the text. */
  const readFrame = (text: string) => page.frameLocator('iframe >> visible=true').getByText(text).first().waitFor();

  await page.waitForFunction('globalThis.eyes');
  await tap(page, '《用户协议》');
  await readFrame('这是练习服务器');
  await tap(page, 'close');
  const chat = page.waitForEvent('popup');
  await tap(page, '客服');
  await (await chat).getByText('练习服务器没有客服人员').waitFor();
  await (await chat).close();

  // The notice board opens by itself when the service stops.
  await page.evaluate("BindTool.dispatchEvent('stopServer', true)");
  await readFrame('欢迎登机');
  await page.reload();
  await page.waitForFunction('globalThis.eyes');

  // The practice platform doesn't know this player, but its answer has to come through.
  await page.evaluate("SDKMgr.getSDK('wechat').getUserInfo('token', 'openid')");
  await read(page, '微信userInfo获取失败');

  await tap(page, '我已阅读并同意', '快速开始', 'm_gift', '去赢红包', '红包战区', '新手基地');
  await page.waitForFunction('FishManager.gameLayer?.players.some((seat) => seat?.headIcon)');
  head = await page.screenshot({ clip: { x: 95, y: 350, width: 80, height: 80 } });
  const { port } = headHost.address() as AddressInfo;
  await page.evaluate(`{
    const { headIcon } = FishManager.gameLayer.players.find((seat) => seat?.headIcon);
    headIcon.address = 'http://heads.localhost:${port}/';
  }`);
  await until(() => heads);
  // A picture that can't be shown is reported a moment later.
  await page.waitForTimeout(500);
  expect(problems).toEqual([]);
});

/*
 * Builds the popup of the doubling game and plays a sample round for the preview. The helpers
 * `amounts`, `chest` and `stage` create the parts and store those that change later in fields of
 * the layer, which then updates them and handles the clicks. Help, pot, VIP and result pages are
 * built along with the popup and lie above it. The preview clicks a chest first and then reports a
 * result through HongBaoFanBeiInfo.
 */
import { HongBaoFanBeiInfo } from '~/common/datamodel/game/HongBaoFanBeiInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { prefab } from '~/common/ui/prefab';
import { ButtonLimit } from '~/common/widget/ButtonLimit';
import { button, card, clickable, drawing, inside, label, node, on, popup, row, WIDE, well } from '~/common/widget/kit';
import { box, enamel, glow, gradient, money, onEnamel, SETS, TEXT } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';
import { type Chest, HongBaoFanBeiLayer } from './HongBaoFanBeiLayer';
import { ART, helpPage, potPage, potSky, resultLayer, vipPage } from './pages';

const WIDTH = inside(WIDE);
/**
 * Also the size of the result layer, so that the results cover exactly the area of the chests.
 */
const STAGE = { width: WIDTH, height: 546 };
/** The stage's middle, measured from the middle of the screen. */
const STAGE_Y = -143;
const STARS = 8;

const playing = (name: string) => new Skeleton(`${ART}/${name}`);

function flash(x: number): Skeleton {
  // Hidden at first; the two flashes lie at the height of the amounts.
  return on(playing('flash'), { x, y: -28, active: false });
}

function arrow(): Node {
  // Pairs of x and y: a shaft from 24 to 60 in height, then a head whose tip at (102, 42) is
  // halfway down the 84 units.
  const points = [0, 24, 50, 24, 50, 2, 102, 42, 50, 82, 50, 60, 0, 60];
  const [fill, stroke] = [enamel('gold'), { width: 5, color: SETS.gold[3] }];
  return drawing(102, 84, [{ kind: 'poly', points, fill, stroke }], { x: -64 }).node;
}

function amounts(self: HongBaoFanBeiLayer): Node {
  self.curGoldLabel = label('0', { ...money(92), fit: 300 }, { x: -286, y: -28 });
  self.futureGoldLabel = label('0', { ...money(104), fit: 400 }, { y: -28 });
  self.curLeftFlash = flash(-286);
  self.curRightFlash = flash(0);
  const next = label('猜对翻倍(猜错清零)', { ...onEnamel(34, 'red', 0xfff3b0), fit: 400 }, { y: 62 });
  return well(
    WIDTH,
    230,
    {},
    label('当前拥有', TEXT.line, { x: -286, y: 62 }),
    self.curGoldLabel,
    self.curLeftFlash,
    arrow(),
    card(440, 196, 'red', { x: 236, y: 2 }, next, self.futureGoldLabel, self.curRightFlash),
  );
}

function chest(self: HongBaoFanBeiLayer, name: 'green' | 'purple', x: number, clips: Omit<Chest, 'skeleton'>) {
  // The click handler and the layer's field share this one object, so the layer can tell which
  // chest was clicked.
  const made: Chest = { skeleton: on(playing(name), { scale: 1.5 }), ...clips };
  made.skeleton.setAnimation(0, clips.idle, true);
  const place = node({ name: `${name}Box`, x, y: -58, width: 440, height: 440 }, made.skeleton);
  return { made, place: clickable(place, () => self.onClickBoxBtn(made)) };
}

function stage(self: HongBaoFanBeiLayer): Node {
  const { width, height } = STAGE;
  const ray = (degrees: number) => {
    const radians = (degrees * Math.PI) / 180;
    // A point 620 away from the centre of the light, which lies 80 below the stage's middle.
    return [width / 2 + 620 * Math.cos(radians), height / 2 + 80 + 620 * Math.sin(radians)];
  };
  // Sixteen rays, one every 22.5 degrees and 11.2 degrees wide, so light and gaps are about equal.
  // Each ray returns to the centre, which lets a single polygon hold them all.
  const points = Array.from({ length: 16 }, (_, index) => index * 22.5).flatMap((at) => [
    ...[width / 2, height / 2 + 80],
    ...ray(at - 5.6),
    ...ray(at + 5.6),
  ]);
  const light = drawing(width, height, [
    { kind: 'poly', points, fill: '#C8A8FF2e' },
    { kind: 'ellipse', x: 236, y: 330, rx: 260, ry: 230, fill: glow('#B48CFF', '70') },
    { kind: 'ellipse', x: width - 236, y: 330, rx: 260, ry: 230, fill: glow('#B48CFF', '70') },
  ]).node;
  // Eight units smaller than the stage, which leaves 4 on each side for the border.
  const sky = node({ width: width - 8, height: height - 8 }, light);
  // The rays reach beyond the stage and have to be cut off at its edge.
  sky.clips = true;
  const left = chest(self, 'green', -240, { idle: 'box_green_ilde', opening: 'box_green_open' });
  const right = chest(self, 'purple', 240, { idle: 'box_purple_idle', opening: 'box_purple_opne' });
  self.leftBoxBtn = left.made;
  self.rightBoxBtn = right.made;
  const back = box(width, height, 28, {
    fill: gradient([0, '#2E1A8C'], [1, '#6A3CD8']),
    stroke: { width: 3, color: '#8C9CFF', alpha: 0.7 },
  });
  return drawing(width, height, [back], {}, sky, left.place, right.place).node;
}

function build(self: HongBaoFanBeiLayer): Node {
  self.potLabel = label('0', { ...money(104), fit: 360 });
  self.starIconArray = Array.from({ length: STARS }, () => on(playing('star')));
  self.helpNode = helpPage();
  self.potLayer = potPage();
  self.vipTipNode = vipPage();
  self.rewardLayer = resultLayer({ ...STAGE, y: STAGE_Y });
  const more = button('详情', 'blue', () => self.onClickPot(), { size: 'small', width: 160 });
  const settle = button('结 算', 'gold', () => self.doneHongBao(), { size: 'huge', width: 424 });
  settle.node.addComponent(new ButtonLimit());
  // Closing the popup settles the game, just like the large button.
  const root = popup(
    { title: '红包翻倍', width: WIDE, close: () => self.doneHongBao(), help: self.helpNode },
    potSky(WIDTH, 250, label('当前奖池', TEXT.line), row({ gap: 36 }, self.potLabel, more)),
    amounts(self),
    stage(self),
    well(WIDTH, 116, {}, row({ gap: 28 }, ...self.starIconArray)),
    settle,
  );
  // Added after the popup's own content so that they cover it; the VIP page comes last and lies on
  // top.
  for (const page of [self.rewardLayer, self.potLayer]) root.addChild(page.node);
  root.addChild(self.vipTipNode);
  return root;
}

export default prefab(HongBaoFanBeiLayer, build, function* (game) {
  // Kept because the preview changes the account's value, which other screens share; the last step
  // puts it back.
  const { menberOrder } = AccountInfo;
  const lucky = { luckerName: '蓝天之翼', luckerNum: 3260, luckerFaceId: 1, luckerPlatformFace: '' };
  yield 1;
  game.helpNode.active = false;
  HongBaoFanBeiInfo.setHongBaoDoubleInit({ curNum: 352, curPot: 12_680, ...lucky });
  yield 0.4;
  yield '';
  game.onClickPot();
  yield 'pot';
  game.potLayer.node.active = false;
  // With 0, the click brings up the VIP page instead of a guess.
  AccountInfo.menberOrder = 0;
  game.onClickBoxBtn(game.leftBoxBtn);
  yield 'vip';
  game.vipTipNode.active = false;
  AccountInfo.menberOrder = 1;
  // Odd guesses take the left chest and even ones the right. The amount doubles with each diamond:
  // from 352, the first gives 704 and the fifth 352 × 32 = 11,264. An amount of 0 would mean a
  // loss.
  const guess = (diamond: number, curNum: number, rewardPot = 0) => {
    game.onClickBoxBtn(diamond % 2 ? game.leftBoxBtn : game.rightBoxBtn);
    const result = { win: curNum > 0, curNum, diamond, rewardPot, addNum: 0 };
    HongBaoFanBeiInfo.setHongBaoDoubleSelect(result);
  };
  guess(1, 704);
  yield 0.7;
  yield 'opens';
  yield 0.6;
  yield 'wins';
  yield 1.3;
  yield 'won';
  yield 1;
  guess(5, 11_264, 300);
  yield 3.3;
  yield 'share';
  yield 3;
  // Settles with the amount won so far, which leads to the last picture.
  game.doneHongBao();
  yield 1;
  yield 'settled';
  AccountInfo.menberOrder = menberOrder;
});

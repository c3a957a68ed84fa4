/*
 * Builds the node tree of the room and fills the layer fields of `gameLayer` on the way. The
 * layers of the play field go into `rotateLayer`, and the nodes of the features are placed around
 * it. A second function puts sample players and targets into the shared data and the room.
 */
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { newUserRecord, roomUsers } from '~/common/datamodel/game/roomUsers';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { prefab } from '~/common/ui/prefab';
import { node } from '~/common/widget/kit';
import { view } from '~/engine/view';
import { gameLayer } from './gameLayer';

/** A layer whose places are measured from the middle of the screen. */
const layer = (name: string) => node({ name, width: view.width, height: view.height });
/** The same, measured from the bottom left of the screen. */
const corner = (name: string) =>
  Object.assign(layer(name), { x: -view.width / 2, y: -view.height / 2, anchorX: 0, anchorY: 0 });

function build(self: gameLayer) {
  const { width, height } = view;
  // The backgrounds stand on the bottom edge of the screen and grow upwards from there. They are
  // outside `rotateLayer`, so `screenShake` moves them separately.
  self.bgNode = node({ name: 'bgNode', anchorY: 0, y: -height / 2 });
  self.bgNode1 = node({ name: 'bgNode1', anchorY: 0, y: -height / 2 });
  self.bgNode2 = node({ name: 'bgNode2', anchorY: 0, y: -height / 2 });
  self.bottomLayer = layer('bottomLayer');
  self.touchLayer = layer('touchLayer');
  self.fishLayer = layer('fishLayer');
  // On a screen of 1080 by 1920 the middle is (540, 960) here, but (0, 0) in `fishLayer`. Places
  // must be converted between the two.
  self.bulletLayer = corner('bulletLayer');
  self.frost.frostLayer = layer('frostLayer');
  self.playerLayer = corner('playerLayer');
  self.coinLayer = corner('coinLayer');
  self.effectAnim = layer('effectAnim');
  self.effectAnim2 = layer('effectAnim2');
  self.bingoAnim = layer('bingoAnim');
  self.wordLayer = corner('wordLayer');
  self.warningNode = layer('warningNode');
  self.superLayer = layer('superLayer');
  self.rotateLayer = node(
    { name: 'rotateLayer', width, height },
    self.touchLayer,
    self.fishLayer,
    self.bulletLayer,
    self.frost.frostLayer,
    self.playerLayer,
    self.coinLayer,
    self.effectAnim,
    self.effectAnim2,
    self.bingoAnim,
    self.wordLayer,
  );
  // The layouts run only now, when the layers above are already set. A feature without a layout
  // yields undefined. Warnings and special weapons come last, to cover the features.
  return node(
    { width, height },
    self.bgNode,
    self.bgNode1,
    self.bgNode2,
    self.bottomLayer,
    self.rotateLayer,
    ...self.features.map((feature) => feature.layout?.()),
    self.warningNode,
    self.superLayer,
  );
}

/** A table with three players and a few targets. */
function sample(room: gameLayer) {
  const limits = { bulletMultipleMin: 100, bulletMultipleMax: 100_000, bombRangeWidth: 0, bombRangeHeight: 0 };
  // `gameLayer` binds `restore` to this value, and that removes all targets. So it is set before
  // any target is added.
  FishInfo.gameConfig = { ...limits, fishList: [], bulletList: [] };
  const { mine } = roomUsers;
  Object.assign(mine, { userID: AccountInfo.userId, chairID: 1, nickName: '云端飞侠', gunLevel: 1000 });
  const others = [2, 3].map((chairID) => ({ ...newUserRecord(), userID: 880_000 + chairID, chairID, faceID: chairID }));
  DataManager.tableInfo = [mine, ...others];
  room.seats.initPlayers();
  // Chair 2 gets x = 220 and chair 3 gets x = 780.
  for (const { chairID } of others) room.players[chairID]?.updateFortPos(560 * chairID - 900, 260);
  // The index serves as the id, 0 to 5, and raises the speed from 300 to 1100 on the shared path.
  for (const [fishID, fishKind] of [3, 7, 12, 15, 17, 21].entries())
    FishInfo.setFishSpawnList([{ fishKind, fishID, pathID: 0, speed: 300 + 160 * fishID, multiple: 10 }]);
}

export default prefab(gameLayer, build, sample);

import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { openPrefab } from '~/common/tool/ui';
import { by, sequence } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { Firing } from './fire/Firing';
import { SkillCards } from './fire/SkillCards';
import type { player } from './seat/player';
import { FishManager } from './world/FishManager';
import type { fish } from './world/fish';
import type { RoomController } from './world/RoomController';

/**
 * The room, for as long as the player sits in it. It holds what several features share (layers, seats, targets, the
 * modes of the own plane); what happens is up to the features.
 *
 * A feature is a class of its own (see `RoomFeature`): make it a member here, where others call it by name
 * (`room.skills.pauseAllSkillUse()`), and name it in `features`, whose order is that of the frame. Its nodes are
 * members of the feature, filled by the layout, `gameLayer.prefab.ts`. All that lives in the room gets the room as
 * `import type { gameLayer }`, as an argument or as `FishManager.gameLayer`.
 */
export class gameLayer extends Component implements RoomController {
  // Layers, back to front. Those marked (corner) count from the bottom left of the screen, the others from its middle.

  bgNode!: Node;
  bgNode1!: Node;
  /** On the ground, under all targets. */
  bottomLayer!: Node;
  /** The play field: all that shakes with a big kill. */
  rotateLayer!: Node;
  /** Takes the fingers that steer and fire. */
  touchLayer!: Node;
  fishLayer!: Node;
  /** (corner) */
  bulletLayer!: Node;
  /** Seat panels and planes. (corner) */
  playerLayer!: Node;
  /** (corner) */
  coinLayer!: Node;
  effectAnim!: Node;
  effectAnim2!: Node;
  bingoAnim!: Node;
  wordLayer!: Node;
  warningNode!: Node;
  /** Special weapons and their prizes. */
  superLayer!: Node;
  /** The red-envelope bar. */
  hongbao_bg!: Node;

  // Who and what is here

  roomIndex = FishManager.getRoomIndex();
  roomNodeIndex = FishManager.getRoomNodeIndex();
  /** By chair, 1 to 4. */
  readonly players: (player | undefined)[] = [];
  /** The own seat. */
  my: player | null = null;
  /** Live targets, oldest first. They add and remove themselves. */
  readonly fishData: fish[] = [];
  /** The next own bullet's. */
  GLOBAL_BULLET_ID = 1;
  /** A formation is crossing. */
  isCreateMatrix = false;

  // How the own plane fires

  /** A finger is held on the play field. */
  isFiring = false;
  /** In the world: where held and automatic fire aim. */
  lastClick: { x: number; y: number } | null = null;
  isAutoFire = false;
  isKuangbao = false;
  isSanshe = false;
  isLockFish = false;
  /** The lock card chooses targets by itself; a tap on one locks it. */
  isAutoShoot = false;
  /** No own shot leaves while something else has the player's hands. */
  bPauseAuto = false;
  bSkillValid = true;

  readonly firing = new Firing(this);
  readonly skills = new SkillCards(this);
  private readonly features = [this.firing, this.skills];

  override onLoad() {
    FishManager.setSceneGameLayer(this);
    for (const feature of this.features) this.node.addComponent(feature);
  }

  override onDestroy() {
    FishManager.setSceneGameLayer(null);
  }

  /** The own player's id tells which seat is his. */
  isOwn(userID: number) {
    return userID === AccountInfo.userId;
  }

  // What targets ask of the room

  showSpecialPlaneAppear(type: number, level: string) {
    openPrefab('specialBossComing', this.warningNode, { after: (warning) => warning.showWarning(type, level) });
  }
  onCatchSmallBomFish(bomb: fish, ids: number[], chair: number) {
    FishInfo.sendCatchSweepFishRequest(chair, bomb._fishID, ids);
  }
  /** The mark over a plane whose seat plays a special game. */
  onSpecialFunnyTip(chair: number, isShown: boolean) {
    this.players[chair]?.cannon.showSpeicalMark(isShown);
  }
  createMonkeyPanel() {
    openPrefab('monkeyGiftLayer', this.node);
  }
  /** The moves add up to nothing, also when shakes overlap. */
  screenShake() {
    for (const node of [this.rotateLayer, this.bgNode, this.bgNode1])
      node.runAction(sequence(...SHAKE.map(([x, y]) => by(0.05, { x, y }))));
  }
}

const SHAKE = [
  [25, 20],
  [-45, -35],
  [40, 30],
  [-35, -25],
  [30, 20],
  [-15, -10],
] as const;

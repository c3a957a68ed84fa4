import { AudioManager } from '~/common/audio/AudioManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { roomUsers } from '~/common/datamodel/game/roomUsers';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { closeBeside } from '~/common/ui/closeBeside';
import { openPrefab, showTips } from '~/common/ui/screens';
import { showFor } from '~/common/widget/nodeTimers';
import { isReviewed } from '~/config/settings';
import { game, session } from '~/config/state';
import type { Node } from '~/engine/node';
import { RoomFeature } from '../room/RoomFeature';
import type { guideToZhongjichangLayer } from './guideToZhongjichangLayer';
import { levelHints } from './levelHints';

/** In the first room the own shots always get the multiple of a new level, elsewhere only up to this one. */
const FIRST_ROOM = 1;
const HIGHEST_FOLLOWED = 5000;

/** The levels that unlock the upgrade panel, the skill cards and the next room. */
const UPGRADES = 200;
const CARDS = 500;
const NEXT_ROOM = 1000;

const HINT_TIME = 3;
/** Seconds until the badge in the middle disappears, and until the player has read the hint. */
const BADGE = 1.9;
const CELEBRATION = 4;

/** Shows what is new when the own cannon reaches a higher level. */
export class LevelUp extends RoomFeature {
  /** Hints for new players, shown once in each room: what cards do, and how the cannon grows. */
  skillTipSp!: Node;
  huoliskillTipSp!: Node;
  private skillTipsFlag = false;
  private huoliskillTipsFlag = false;
  /** Whether the next room was unlocked during the tutorial, and must still be announced. */
  private isNextRoomWaiting = false;
  /** The server may report a level, and the way to the next room, several times. Each is celebrated once. */
  private latest = 0;
  private isNextRoomShown = false;

  override layout() {
    return levelHints(this);
  }

  override onLoad() {
    this.skillTipSp.active = this.huoliskillTipSp.active = false;
    this.bind(FishInfo, 'paoLv', ({ value: level }) => this.refreshPaoLv(level));
    // A server may report the level to everybody who sits down.
    this.listen('INIT_MY_SEAT', () => {
      this.latest ||= this.room.my!.userInfo.gunLevel;
    });
    this.bind(FishInfo, 'upGunLevelTo1K', () => {
      if (session.isNewPlayer) this.isNextRoomWaiting = true;
      else this.showToZhongjichang();
    });
    this.listen('guideEnd', () => {
      if (this.isNextRoomWaiting && roomUsers.mine.gunLevel >= NEXT_ROOM) this.showToZhongjichang();
    });
  }

  private refreshPaoLv(level: number) {
    if (level <= this.latest) return;
    this.latest = level;
    const { my, roomIndex, skills } = this.room;
    if (my) {
      my.userInfo.gunLevel = level;
      if (roomIndex === FIRST_ROOM || level <= HIGHEST_FOLLOWED) my.setFortMultip(level);
      my.upgradeFortLevel(level);
      this.scheduleOnce(() => showTips(`恭喜您，升级${level}火力等级`), BADGE);
      PayInfo.sendFirePayOrderItemsRequest();
    }
    // The server may tell only when asked what the next level takes.
    FishInfo.sendGunLevelRequest();
    if (isReviewed()) return;
    if (level >= CARDS) {
      if (session.isNewPlayer && !this.skillTipsFlag) showFor(this.skillTipSp, HINT_TIME);
      this.skillTipsFlag ||= session.isNewPlayer;
      skills.unlock();
    } else if (level >= UPGRADES && session.isNewPlayer && !this.huoliskillTipsFlag) {
      this.huoliskillTipsFlag = true;
      this.room.upgrade.open();
      showFor(this.huoliskillTipSp, HINT_TIME);
      AudioManager.playEffect('audio/HuoLiZhiGuide_2');
    }
    my?.cannon.addUpgradeEffect();
  }

  private showToZhongjichang() {
    this.isNextRoomWaiting = false;
    if (isReviewed() || this.isNextRoomShown) return;
    this.isNextRoomShown = true;
    const { room } = this;
    const open = () => {
      room.skills.stopAllSkillUse();
      const goOn = () => {
        game.gameExitAgainEnter = true;
        room.exitGame();
      };
      const before = (prompt: guideToZhongjichangLayer) => prompt.setData(goOn);
      return closeBeside(openPrefab('guideToZhongjichangLayer', room.node, { before }))?.node;
    };
    this.scheduleOnce(() => room.banners.show(open), CELEBRATION);
  }
}

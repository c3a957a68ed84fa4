import { SystemMessages } from '~/common/broadcast/SystemMessages';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GuideInfo, type GuideStep } from '~/common/datamodel/hall/GuideInfo';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { GuideManager } from '~/common/guide/GuideManager';
import { loadScene, openPrefab, showTips } from '~/common/ui/screens';
import { ENVELOPE_HALL, game, session } from '~/config/state';
import { easeInOut, sequence, to, wait } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { ConnectionWatch } from '../ConnectionWatch';
import type { RoomScript } from '../rooms/enterOtherRoomLayer';
import { RoomEntry } from '../rooms/RoomEntry';

/** The rooms for red-envelope vouchers, and the cannon level that each needs. */
export const ROOMS = [
  { name: '新手基地', lowest: 100 },
  { name: '进阶战区', lowest: 1000 },
  { name: '高级战区', lowest: 10_000 },
];
/** Players who can enter the second room can't enter the first any more. */
const BEGINNERS_BELOW = ROOMS[1]!.lowest;

/** The number of completed tutorial steps when the player gets here. */
const STEPS_DONE = 2;

const LOCKED = 0x7d7d7d;
const EVEN = easeInOut(1);
/** The middle gate moves in from the left, the others from the right. */
const sideOf = (index: number) => (index === 1 ? 1 : -1);

/** The red-envelope hall, with gates to its three rooms. */
export class hongbaoLayer extends Component implements RoomScript {
  private readonly entry = new RoomEntry(ENVELOPE_HALL);
  gates!: Node[];
  private curFortLv = 100;

  override onLoad() {
    const watch = new ConnectionWatch();
    for (const feature of [watch, new SystemMessages(watch, false), this.entry]) this.node.addComponent(feature);
    this.setRoomStateByFortLv(AccountInfo.userInfoAccount?.multiple || this.curFortLv);
    this.bind(AccountInfo, 'gunLeavel', ({ value }) => this.setRoomStateByFortLv(value));
    AccountInfo.sendGetGunLeave();
    // A player who left a table during a game is paid while he returns.
    HallGoodsInfo.sendGoodslistInfoRequest();
    this.scheduleOnce(() => this.goOnFromRoom(), 0);
    if (!session.isNewPlayer || GuideInfo.guideInfo.completeGuidePoint > STEPS_DONE) this.bringGatesIn();
  }

  btnClickRoom(index: number) {
    if (this.entry.m_isGameStart) return;
    this.enterRoomRequestfunction(index);
  }

  onClickClose() {
    if (this.entry.m_isGameStart) return;
    for (const [index, gate] of this.gates.entries()) gate.runAction(to(0.3, { x: -1000 * sideOf(index) }, EVEN));
    this.scheduleOnce(() => loadScene('hallLayer'), 0.3);
  }

  enterRoomRequestfunction(index: number) {
    const { lowest } = ROOMS[index]!;
    if (this.curFortLv < lowest) showTips(`火力值小于${lowest}不允许进入此房间`);
    else if (index === 0 && this.curFortLv >= BEGINNERS_BELOW) this.offerNextRoom();
    else this.entry.enterRoomRequestfunction(index);
  }

  private offerNextRoom() {
    const text = '当前火力值高于1000，无法进入新手基地，快进入进阶战区场次赚取更多的红包券吧！';
    openPrefab('enterOtherRoomLayer', this.node, {
      before: (prompt) => prompt.setData({ text, roomIndex: 1, roomScript: this }),
    });
  }

  /** Takes the player to the higher room, if he has left the last one for it. */
  private goOnFromRoom() {
    const index = game.gameExitAgainEnter ? 1 : game.gameExitAgainEnterToHigh ? 2 : 0;
    game.gameExitAgainEnter = game.gameExitAgainEnterToHigh = false;
    if (index) this.btnClickRoom(index);
    else if (GuideInfo.guideInfo.completeGuidePoint === STEPS_DONE) this.pointAtGate();
    this.entry.playMusic();
  }

  /** The tutorial led the player here, and points at the next gate. */
  private pointAtGate() {
    const gate = this.gates[this.curFortLv < BEGINNERS_BELOW ? 0 : 1]!.getChild('gate');
    const again = { textPos: [0, 580], fingerPos: [70, -110] } satisfies Partial<GuideStep>;
    GuideManager.showGuideLayer('clickHongbaoRoom', this.node, gate, { again });
  }

  private bringGatesIn() {
    for (const [index, gate] of this.gates.entries()) {
      const side = sideOf(index);
      gate.x = -1000 * side;
      gate.runAction(
        sequence(
          wait(0.2 * index),
          to(0.15, { x: 200 * side }, EVEN),
          to(0.1, { x: -100 * side }, EVEN),
          to(0.05, { x: 0 }, EVEN),
        ),
      );
    }
  }

  private setRoomStateByFortLv(level: number) {
    this.curFortLv = level;
    for (const [index, gate] of this.gates.entries()) {
      const isOpen = level >= ROOMS[index]!.lowest;
      gate.getChild('gate')!.color = isOpen ? 0xffffff : LOCKED;
      gate.getChild('lvLabel')!.active = gate.getChild('lockIcon')!.active = !isOpen;
    }
  }
}

/*
 * Builds a small scene by hand, so that a test can put targets on its layers and check what they
 * report. The callbacks of the room push into one array, `calls`, which the test gets back
 * together with the room and reads in the order of the calls.
 */
import '~/game/animations';
import { newUserRecord } from '~/common/datamodel/game/roomUsers';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { view } from '~/engine/view';
import type { RoomController } from '~/game/world/RoomController';

/** A room without a server. It records the calls of its targets. */
export function openRoom() {
  const scene = new Node('room').setSize(view.width, view.height).setAnchor(0, 0);
  const layer = () => scene.addChild(new Node('layer').setPosition(view.width / 2, view.height / 2));
  const calls: unknown[][] = [];
  const seat = (chair: number) => ({
    seat: chair,
    userInfo: newUserRecord(),
    cur_zi_dan_cost: 1000,
  });
  // The index is the chair number, so index 0 stays empty; `my` is the same object as
  // `players[1]`.
  const players = [undefined, seat(1), seat(2)];
  const room: RoomController = {
    roomIndex: 2,
    fishLayer: layer(),
    coinLayer: layer(),
    effectAnim: layer(),
    effectAnim2: layer(),
    bingoAnim: layer(),
    hongbao_bg: layer(),
    fishData: [],
    players,
    my: players[1]!,
    banners: { show: (open) => void open() },
    showSpecialPlaneAppear: (type) => void calls.push(['appears', type]),
    onCatchSmallBomFish: (_, ids, chair) => void calls.push(['struck', ids, chair]),
    screenShake: () => void calls.push(['shake']),
  };
  director.runScene(scene);
  return { room, calls };
}

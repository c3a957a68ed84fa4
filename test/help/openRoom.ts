import '~/game/animations';
import { newUserRecord } from '~/common/datamodel/game/roomUsers';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { view } from '~/engine/view';
import type { RoomController } from '~/game/world/RoomController';

/** A room without a server, which notes what the targets tell it. */
export function openRoom() {
  const scene = new Node('room').setSize(view.width, view.height).setAnchor(0, 0);
  const layer = () => scene.addChild(new Node('layer').setPosition(view.width / 2, view.height / 2));
  const told: unknown[][] = [];
  const seat = (chair: number) => ({
    seat: chair,
    userInfo: newUserRecord(),
    cur_zi_dan_cost: 1000,
    setLockFish: (target: unknown) => void told.push(['lock', target]),
  });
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
    isAutoShoot: false,
    banners: { show: (open) => void open() },
    showSpecialPlaneAppear: (type) => void told.push(['appears', type]),
    onCatchSmallBomFish: (_, ids, chair) => void told.push(['struck', ids, chair]),
    screenShake: () => void told.push(['shake']),
  };
  director.runScene(scene);
  return { room, told };
}

/*
 * Builds the dialog with the servers of a room, one row for each, with its name, its number of
 * players and a bar for how full it is. The screen makes the rows through makeRow each time the
 * online list changes. The generator at the end supplies three servers for a preview, after a
 * short wait.
 */
import { ServerInfo, type ServerOnline } from '~/common/datamodel/hall/ServerInfo';
import { prefab } from '~/common/ui/prefab';
import {
  card,
  clickable,
  column,
  DIALOG,
  growingWell,
  inside,
  label,
  lit,
  popup,
  progress,
  row,
} from '~/common/widget/kit';
import { onEnamel } from '~/common/widget/look';
import { FishManager } from '~/game/world/FishManager';
import { roomServerListLayer } from './roomServerListLayer';
import { ROOM_TITLES } from './rooms';

const WIDTH = inside(DIALOG);
/**
 * The 48 leave room for the column's padding of 24 on either side.
 */
const ROW = { width: WIDTH - 48, height: 128 };
/** The capacity of a server that the list of rooms doesn't contain. */
const CAPACITY = 240;

function roomServerListItem(
  roomIndex: number,
  number: number,
  { serverID, onLineCount }: ServerOnline,
  click: () => void,
) {
  const capacity = ServerInfo.getServerItemByServerID(serverID)?.fullCount ?? CAPACITY;
  const crowd = progress(ROW.width - 56, 'green');
  // A share of the capacity: 36 players on a server for 240 give 0.15.
  crowd.progress = onLineCount / capacity;
  const face = column(
    { gap: 10 },
    row(
      { width: ROW.width - 56, pack: 'spread' },
      label(`${ROOM_TITLES[roomIndex - 1] ?? ''}${number}`, onEnamel(40, 'violet')),
      label(`${onLineCount}/${capacity}`, onEnamel(34, 'violet', 0xfff3b0)),
    ),
    crowd,
  );
  const made = clickable(card(ROW.width, ROW.height, 'violet', {}, face), click);
  // Rows are told apart by their number in the list, so the light follows the number that
  // onClickServerItem stores before it redraws.
  return number === FishManager.getRoomNodeIndex() ? lit(made) : made;
}

export default prefab(
  roomServerListLayer,
  (self) => {
    self.makeRow = (roomIndex, number, server) =>
      roomServerListItem(roomIndex, number, server, () => self.onClickServerItem(number, server.serverID));
    self.m_layoutNode = column({ width: WIDTH, gap: 24, padding: 24 });
    return popup({ title: '换服务器', close: () => self.onClickClose() }, growingWell(1100, self.m_layoutNode, 480));
  },
  function* () {
    yield 0.2;
    ServerInfo.setServerOnlineList(
      [36, 212, 118].map((onLineCount, index) => ({ serverID: 101 + index, onLineCount })),
    );
    yield 0.1;
    yield '';
  },
);

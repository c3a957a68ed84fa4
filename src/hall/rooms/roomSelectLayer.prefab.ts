/*
 * Builds the screen where a player picks a table and a chair, and fills it with sample data for a
 * preview. The builder gives the screen its labels, its containers and two factories, makeTable
 * and makeSeat. The screen calls these whenever it redraws, and the taps on what they made come
 * back to its onClick methods. The generator at the end puts tables and players into the shared
 * models first and then has the screen draw them.
 */
import { DataManager } from '~/common/datamodel/game/DataManager';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { newUserRecord, type RoomUserRecord } from '~/common/datamodel/game/roomUsers';
import { FormatNumToString, FormotGameNickName } from '~/common/tool/format';
import { prefab } from '~/common/ui/prefab';
import { headPicture } from '~/common/widget/assets';
import {
  button,
  clickable,
  column,
  currency,
  grid,
  halo,
  head,
  label,
  node,
  pill,
  ribbon,
  scrollWell,
  sprite,
  WIDE,
} from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { forever, sequence, to } from '~/engine/actions';
import { BESIDE, fromBottom, fromTop, view } from '~/engine/view';
import { tableCard } from './roomSelecItem';
import { roomSelectLayer } from './roomSelectLayer';

/** The height of one picture of the sky. */
const TILE = 1920;
/** The sky of the tables. The picture is repeated to fill any phone. */
const sky = () =>
  node(
    {},
    ...[-1, 0, 1].map((place) =>
      sprite(
        'feiji/game/bg/room1',
        // The pictures overlap by 2 pixels. Their edges are soft, so a line would be visible between them.
        { y: place * (TILE - 2), width: view.width + 2 * BESIDE, height: TILE },
        { stretch: true },
      ),
    ),
  );

/** The positions of the chairs around the table, from the lower left one on. */
const PLACES = [
  { x: -358, y: -156 },
  { x: 358, y: -156 },
  { x: 358, y: 268 },
  { x: -358, y: 268 },
];

/**
 * Makes what stands on a chair: a button to sit down if it is free, or the player's head, name and
 * gold. Both forms call the same click, and the screen tells them apart by whether there is a
 * user.
 */
function selectLayerHeadItem(user: RoomUserRecord | undefined, click: () => void) {
  if (!user) {
    const down = clickable(sprite('fishing/popView/selectTable/btn_down'), click).node;
    // Grows to 105% in half a second and shrinks back in another half, without end, to draw the
    // eye to the free chair.
    down.runAction(forever(sequence(to(0.5, { scale: 1.05 }), to(0.5, { scale: 1 }))));
    return node({}, halo(300, 300, '#ffd23e'), down);
  }
  const { faceID, memberOrder, nickName, gold } = user;
  const coins = currency('hall/goods/1001', 240);
  coins.amount.text = FormatNumToString(gold);
  const face = head(headPicture(faceID), 172);
  // Players with a memberOrder of 0 get no badge. From 1 on, the number selects the picture, so 6
  // shows vip_small_6.
  if (memberOrder > 0) face.addChild(sprite(`hall/vip/vip_small_${memberOrder}`, { y: -80 }).node);
  const name = label(FormotGameNickName(nickName, 8), { ...TEXT.line, size: 34 });
  return node({}, clickable(face, click), column({ gap: 6, y: -158 }, name, coins.node));
}

export default prefab(
  roomSelectLayer,
  (self) => {
    const title = ribbon('新手海湾');
    self.m_titleLabel = title.label;
    self.m_sceneNameLabel = label('', { ...TEXT.reward, outline: undefined, fit: 390 });
    // An arrow function, because the screen passes makeTable straight to map, which calls it
    // without a this.
    self.makeTable = (table) => tableCard(table, () => self.onClickTable(table.tableID));
    // The user is bound at the time of drawing, so a chair must be made anew when its player
    // changes. showTable does that for every chair.
    self.makeSeat = (user, chair) => selectLayerHeadItem(user, () => self.onClickSeat(user, chair));
    // Empty nodes that showTable fills later. Their order must match that of CHAIRS, since both
    // are read by the same index.
    self.fortNodeList = PLACES.map((place) => node(place));
    self.m_layoutNode = grid({ width: WIDE, columns: 2, gap: 20, rowGap: 24, padding: [20, 24, 20, 24] });
    // Fills the space between the table and the buttons.
    const list = scrollWell(view.height - 1275, self.m_layoutNode);
    list.node.y = -437;
    return node(
      {},
      sky(),
      title.node.setPosition(0, fromTop(83)),
      button('返回', 'blue', () => self.onClickClose(), { name: 'back', width: 180, x: 428, y: fromTop(88) }),
      pill(420, 62, { y: fromTop(202) }, self.m_sceneNameLabel),
      node({ y: fromTop(640) }, sprite('fishing/popView/selectTable/table', { scale: 1.06 }), ...self.fortNodeList),
      list,
      button('换服务器', 'blue', () => self.onClickChangeTable(), {
        size: 'large',
        width: 300,
        x: -353,
        y: fromBottom(104),
      }),
      button('快速开始', 'green', () => self.onClickStartGame(), {
        size: 'huge',
        width: 684,
        x: 161,
        y: fromBottom(104),
      }),
    );
  },
  function* (screen) {
    // Table numbers start at 1, so the indexes 1 and 4 lock tables 2 and 5. Both are full as well,
    // which shows that the lock icon wins.
    const seats = [2, 4, 3, 1, 4, 0, 2, 4, 1, 0];
    RoomInfo.setTableStatusList(
      seats.map((sitCount, index) => ({
        tableID: index + 1,
        sitCount,
        isLocked: [1, 4].includes(index),
        isStarted: sitCount > 0,
        needVipLv: 0,
        multipleLv: 100,
        tablePassword: '',
        tableType: 0,
      })),
    );
    // Three players, to agree with the sitCount of table 3 above. Their gold and nicknames differ
    // in length to try out the labels.
    const people = [
      { nickName: 'ID_88010938', faceID: 3, memberOrder: 1, gold: 356_200 },
      { nickName: '老船长', faceID: 2, memberOrder: 6, gold: 12_886_000 },
      { nickName: '云端漫步的飞侠', faceID: 4, memberOrder: 3, gold: 864_200 },
    ];
    // newUserRecord fills the fields that the sample doesn't name. It is spread first, so that the
    // values after it win. The players get the chairs 2, 3 and 4.
    DataManager.allUserInfo.push(
      ...people.map((one, index) => ({
        ...newUserRecord(),
        ...one,
        userID: 1 + index,
        tableID: 3,
        chairID: 2 + index,
      })),
    );
    // The models were filled after the screen was built, so the list is drawn again before table 3
    // is chosen.
    screen.showRoom();
    screen.onClickTable(3);
    yield 0.2;
    yield '';
  },
);

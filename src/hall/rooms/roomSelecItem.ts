/*
 * Builds the card of one table in the list and keeps it up to date. tableCard makes the widgets,
 * hands them to the component, attaches it to the card's node and fills it with the first record.
 * From then on the component redraws itself through setData whenever the table statuses change, so
 * the list needn't be rebuilt.
 */
import { DataManager } from '~/common/datamodel/game/DataManager';
import type { TableStatusRecord } from '~/common/datamodel/game/RoomInfo';
import { CHAIRS } from '~/common/define/seats';
import { card, clickable, column, label, lightOf, lit, paint, row, sprite } from '~/common/widget/kit';
import { money, onEnamel } from '~/common/widget/look';
import { Component } from '~/engine/component';
import type { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';

const PICTURES = 'fishing/popView/selectTable';
const SIZE = { width: 474, height: 128 };

/** A table in the list. */
export class roomSelecItem extends Component {
  m_people!: Sprite;
  m_count!: Label;
  m_state!: Sprite;

  constructor(readonly tableID: number) {
    super();
  }

  override onLoad() {
    // The event doesn't say which table changed, so each card looks up its own. A table without a
    // record leaves the card as it was.
    this.bind(DataManager, 'tabelStatuChange', () => {
      const table = DataManager.getTableStatuByTableID(this.tableID);
      if (table) this.setData(table);
    });
  }

  set isCurrent(isCurrent: boolean) {
    lightOf(this).active = isCurrent;
  }

  setData({ sitCount, isLocked }: TableStatusRecord) {
    this.m_people.path = `${PICTURES}/people_node_${sitCount}`;
    this.m_count.text = `${sitCount}/${CHAIRS.length}`;
    // A lock goes before a full table: with four chairs, a locked table with 4 players shows
    // lock_icon, an open one full_icon, and 3 players give 3/4 and not_full_icon.
    const state = isLocked ? 'lock_icon' : sitCount === CHAIRS.length ? 'full_icon' : 'not_full_icon';
    this.m_state.path = `${PICTURES}/${state}`;
    paint(this, isLocked ? 'lilac' : 'violet');
  }
}

export function tableCard(table: TableStatusRecord, click: () => void): roomSelecItem {
  const made = new roomSelecItem(table.tableID);
  made.m_people = sprite(`${PICTURES}/people_node_0`);
  made.m_count = label('', money(48));
  made.m_state = sprite(`${PICTURES}/not_full_icon`);
  const name = label(`第${table.tableID}桌`, onEnamel(40, 'violet'));
  const face = row(
    { width: SIZE.width, pack: 'spread', padding: [28, 0, 26, 0] },
    column({ align: 'start', gap: 2 }, name, made.m_people),
    row({ gap: 34 }, made.m_count, made.m_state),
  );
  // The component joins the card before setData runs, because setData paints the card through it.
  lit(card(SIZE.width, SIZE.height, 'violet', {}, face)).addComponent(made);
  made.setData(table);
  return clickable(made, click);
}

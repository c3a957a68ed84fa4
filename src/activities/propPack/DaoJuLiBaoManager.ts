import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { GOODS_TYPE_SCATTER, GOODS_TYPE_WILD } from '~/common/define/goods';
import { addRecordDayTimes, isDayMaxTimes } from '~/common/tool/dayTimes';
import { openPrefab } from '~/common/ui/screens';
import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { BindTool } from '~/engine/observable';

/** The cards that have a pack: how the hall is asked for it, where it arrives, and what counts its refusals. */
const PACKS = [
  { card: GOODS_TYPE_WILD, giftType: 1, field: 'DaoJuLiBaoDataWild', tag: 'daojulibao_kb' },
  { card: GOODS_TYPE_SCATTER, giftType: 2, field: 'DaoJuLiBaoDataScatter', tag: 'daojulibao_ss' },
] as const;

/** Refusals in a day; who has refused a pack so often is left alone. */
const MAX_TIMES = 3;

/** Offers a pack of skill cards at the table to whoever has used up one kind. */
class Manager {
  private popup?: Component;
  /** Where the pack that has been asked for will be shown. */
  private parent?: Node;

  init() {
    for (const { card, field, tag } of PACKS)
      BindTool.bind(PayInfo, field, ({ value: pack }) => {
        const { parent } = this;
        this.parent = undefined;
        if (!pack || !parent?.isValid) return;
        this.popup = openPrefab('daojulibao', parent, {
          before: (popup) => {
            popup.initData(pack, card);
            popup.onRefused = () => addRecordDayTimes(AccountInfo.userId, tag);
          },
        });
      });
  }

  /** Offers the pack of a card. Whether one is on show, or will be as soon as the hall has told what is in it. */
  checkPopup(parent: Node, goodsID: number): boolean {
    if (this.popup?.isValid) return true;
    const pack = PACKS.find(({ card }) => card === goodsID);
    if (!pack || isDayMaxTimes(AccountInfo.userId, pack.tag, MAX_TIMES)) return false;
    this.parent = parent;
    PayInfo.sendQueryDaoJuLiBaoRequest(pack.giftType);
    return true;
  }
}
export const DaoJuLiBaoManager = new Manager();

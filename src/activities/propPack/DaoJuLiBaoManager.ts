import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { GOODS_TYPE_SCATTER, GOODS_TYPE_WILD } from '~/common/define/goods';
import { addRecordDayTimes, isDayMaxTimes } from '~/common/tool/dayTimes';
import { openPrefab } from '~/common/ui/screens';
import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { BindTool } from '~/engine/observable';

/** The cards with a pack: the type in the request, the field of the answer, and the counter of refusals. */
const PACKS = [
  { card: GOODS_TYPE_WILD, giftType: 1, field: 'DaoJuLiBaoDataWild', tag: 'daojulibao_kb' },
  { card: GOODS_TYPE_SCATTER, giftType: 2, field: 'DaoJuLiBaoDataScatter', tag: 'daojulibao_ss' },
] as const;

/** After this many refusals a pack is not offered again that day. */
const MAX_TIMES = 3;

/** Offers a pack of skill cards when the player has used up a card at the table. */
class Manager {
  private popup?: Component;
  /** Where the requested pack will be shown. */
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

  /** Offers the pack of a card. Returns whether a pack is shown, or will be when the answer arrives. */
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

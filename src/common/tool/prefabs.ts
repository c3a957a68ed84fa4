import type { Component } from '~/engine/component';
import type { helpLayer } from '~/game/help/helpLayer';
import type { getRewardLayer } from '~/hall/reward/getRewardLayer';
import type { PasswordNotice } from '~/login/accountLogin';
import type { realNameAuthenticationLayer } from '~/login/realNameAuthenticationLayer';
import type { userAgreement } from '~/login/userAgreement';
import type { FirstChargePanel } from '../datamodel/hall/GiftDataManager';
import type { GoodsInfo } from '../datamodel/hall/GoodsInfoDataCache';
import type { ChargeArgs } from '../define/payChannels';
import type { loadProgressLayer } from './popup/loadProgressLayer';
import type { popNormalWindow } from './popup/popNormalWindow';
import type { prefabs_tips } from './popup/prefabs_tips';

/**
 * The screens that are opened by name, and their components. The name is that of the file `<name>.prefab.ts`; the
 * type imports tie nobody to anybody. Names without an entry here may be opened too, as plain components.
 */
export interface Prefabs {
  ChooseChargeLayer: Component & { init(args: ChargeArgs): void };
  forKefu: Component & { init(notice: PasswordNotice, layer?: Component): void };
  getRewardLayer: getRewardLayer;
  goodsItemLayer: Component & { setData(goods: GoodsInfo): void };
  helpLayer: helpLayer;
  loadProgressLayer: loadProgressLayer;
  newFirstChargeLayer: FirstChargePanel;
  popNormalWindow: popNormalWindow;
  realNameAuthenticationLayer: realNameAuthenticationLayer;
  specialBossComing: Component & { showWarning(type: number, level: string): void };
  tip: prefabs_tips;
  userAgreement: userAgreement;
}

import { AccountInfo, type SkinInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { timeDiffno } from '~/common/tool/time';
import { ask } from '~/common/ui/ask';
import { openPrefab, showTips } from '~/common/ui/screens';
import { loadSkeleton, skinFolder, updateImage } from '~/common/widget/assets';
import { type Labelled, paint, refill } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import type { Skeleton } from '~/engine/widgets/skeleton';
import type { Sprite } from '~/engine/widgets/sprite';
import type { Toggle } from '~/engine/widgets/toggle';
import { BY_ACTIVITY, BY_VIP, type skinItem } from './skinItem';

/** The skin of an activity that is over. */
const RETIRED = 3;
const MOON = 5;
/** Skins that come with a weapon. */
const ARMED = [4, MOON];

const FOREVER = -1;
function ownership({ isUnlock, isUseSkin, skinTimeLeft }: SkinInfo) {
  if (!isUnlock && !isUseSkin) return '尚未拥有';
  if (skinTimeLeft === FOREVER) return '已拥有';
  const { day, hours, min } = timeDiffno(0, skinTimeLeft);
  return `${day}天${hours}时${min}分`;
}

/** The skins of the player's plane. He can look at them, put one on, or open the place where he can get it. */
export class skinLayer extends Component {
  skinName!: Label;
  skinProperty!: Label;
  skinIntroduce!: Label;
  SkinStatus!: Label;
  /** The chosen plane, flying. */
  skinNode!: Skeleton;
  /** The weapon that comes with the chosen skin. */
  skillNode!: Sprite;
  /** Puts the skin on, or opens the place where the player can get it. */
  Button!: Labelled<Button>;
  /** Replaces the button for the skin that is on. */
  wornNode!: Node;
  /** Limits the list to the player's own skins. */
  searchNode!: Toggle;
  content!: Node;
  skinItemPrefab!: (choose: (item: skinItem) => void) => skinItem;
  private items: skinItem[] = [];
  private selected?: SkinInfo;

  override start() {
    const query = () => AccountInfo.sendIntoSkinInfo();
    // The hall may repeat the level. A new one may bring a skin.
    let known = AccountInfo.menberOrder;
    this.bind(AccountInfo, 'menberOrder', ({ value: level }) => {
      if (level !== known) query();
      known = level;
    });
    this.bind(PayInfo, 'paymentNofity', query);
    this.bind(TaskSystemInfo, 'SevenNightGet', query);
    query();
    TaskSystemInfo.sendMidautumnStateQuery();
    this.watch(AccountInfo, 'SkinInfo', () => this.refreshUI());
  }

  onClickHave() {
    this.refreshUI();
  }

  onClickButton() {
    const skin = this.selected;
    if (!skin) return;
    if (skin.isUnlock) this.use(skin);
    else if (skin.getType === BY_VIP && AccountInfo.menberOrder <= skin.vip)
      openPrefab('vipNewLayer', this.node)?.showVipLevel(skin.vip);
    else if (skin.getType === BY_ACTIVITY) this.openActivity(skin);
  }

  onClickShop(shopType: number) {
    openPrefab('shopLayer', this.node, { before: (shop) => Object.assign(shop, { shopType }) });
  }

  onClickClose() {
    this.node.destroy();
  }

  private use({ id }: SkinInfo) {
    ask(this, AccountInfo, 'useSkinInfo', () => AccountInfo.sendUseSkinInfo(id), {
      button: this.Button,
      onAnswer: ({ code, msg }) => {
        if (code === 0) AccountInfo.setUseSkinID(id);
        else showTips(msg);
      },
      query: () => AccountInfo.sendIntoSkinInfo(),
    });
  }

  private openActivity({ id }: SkinInfo) {
    const { SevenNightState, MidautumnState } = TaskSystemInfo;
    if (id === RETIRED || (id === MOON && MidautumnState?.isOpen === false)) showTips('活动已结束！');
    else if (id === MOON) openPrefab('MidautumnSkinLayer', this.node);
    else if (SevenNightState?.isOpen) openPrefab('SevenNightSkinLayer');
    else if (SevenNightState) showTips('凤求凰活动已结束！');
  }

  /** Rebuilds the list. Selects the same skin as before if it is still listed, or else the one that is on. */
  private refreshUI() {
    const skins = AccountInfo.SkinInfo ?? [];
    this.items = skins
      .filter(({ isUnlock }) => isUnlock || !this.searchNode.isChecked)
      .map((skin) => {
        const item = this.skinItemPrefab(({ skinInfo }) => this.select(skinInfo));
        item.init(skin);
        return item;
      });
    refill(this.content, ...this.items);
    const worn = skins.find(({ isUseSkin }) => isUseSkin);
    const same = this.items.find(({ skinInfo }) => skinInfo.id === this.selected?.id);
    if (worn) this.select(same?.skinInfo ?? worn);
  }

  private select(skin: SkinInfo) {
    const { id, name, skinProperty, skinIntroduce, isUseSkin, isUnlock } = skin;
    this.selected = skin;
    for (const item of this.items) item.chooseSkin.active = item.skinInfo === skin;
    this.skinName.text = name;
    this.skinProperty.text = skinProperty;
    this.skinIntroduce.text = skinIntroduce;
    this.SkinStatus.text = ownership(skin);
    loadSkeleton(this.skinNode, `${skinFolder(id)}/skinsp`, 'skin_ani');
    this.skillNode.node.active = ARMED.includes(id);
    if (ARMED.includes(id)) updateImage(this.skillNode, `${skinFolder(id)}/skin_skill`);
    this.Button.node.active = !isUseSkin;
    this.wornNode.active = Boolean(isUseSkin);
    this.Button.label.text = isUnlock ? '使 用' : '获 取';
    paint(this.Button, isUnlock ? 'green' : 'gold');
  }
}

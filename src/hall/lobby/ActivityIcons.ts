import { type ActivityName, ALWAYS, activities, SEEN_WITH_A_CLICK, SILENT } from '~/activities/activities';
import { type LayoutEntry, layout } from '~/activities/layout';
import { HttpHelper, serviceUrl } from '~/common/net/HttpHelper';
import { dotOf, iconButton } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { Button } from '~/engine/widgets/button';

const names = Object.keys(activities) as ActivityName[];

/** The icons of all activities. Which of them the hall shows, and where, is the web platform's word. */
export class ActivityIcons extends Component {
  private readonly icons = Object.fromEntries(names.map((name) => [name, this.makeIcon(name)])) as Record<
    ActivityName,
    Node
  >;
  /** Told when an icon or its red dot comes or goes. */
  onChanged = () => {};

  /** The containers: two fold-outs and two columns, as the layout numbers them. */
  constructor(private readonly contentArr: Node[]) {
    super();
  }

  override start() {
    HttpHelper.get(
      serviceUrl('/game_nav.php'),
      (_, answer) => this.initIconPos(Array.isArray(answer) ? answer : layout),
      () => this.initIconPos(layout),
    );
  }

  iconOf(name: ActivityName) {
    return this.icons[name];
  }

  show(name: ActivityName, isShown: boolean) {
    this.icons[name].active = isShown;
    this.onChanged();
  }

  /** Lights an icon's red dot: something waits behind it. */
  mark(name: ActivityName, isWaiting: boolean) {
    dotOf(this.icons[name]).active = isWaiting;
    this.onChanged();
  }

  /** The activity is over for this player, whatever is said of it later on. */
  remove(name: ActivityName) {
    this.show(name, false);
    this.icons[name].destroy();
  }

  private makeIcon(name: ActivityName) {
    const [, picture, caption, open] = activities[name];
    const icon = iconButton(`hall/icon/${picture}`, caption, open, {
      name,
      active: ALWAYS.includes(name),
      silent: SILENT.includes(name),
    });
    if (SEEN_WITH_A_CLICK.includes(name)) icon.getComponent(Button)!.onClicked = () => this.mark(name, false);
    return icon;
  }

  private initIconPos(entries: LayoutEntry[]) {
    if (!this.isValid) return;
    for (const { id, type } of [...entries].sort((a, b) => Number(b.sort) - Number(a.sort))) {
      const name = names.find((one) => activities[one][0] === Number(id));
      const icon = name && this.icons[name];
      // One that stands somewhere already was named twice.
      if (icon?.isValid && !icon.parent) this.contentArr[Number(type) - 1]?.addChild(icon);
    }
    this.onChanged();
  }
}

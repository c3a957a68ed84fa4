import { ActivityIcon } from '~/activities/ActivityIcon';
import { activities } from '~/activities/activities';
import type { LayoutEntry } from '~/activities/activity';
import { HttpHelper, serviceUrl } from '~/common/net/HttpHelper';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';

/** The icons of all activities. Where they stand is the web platform's word; one that it doesn't name is not shown. */
export class ActivityIcons extends Component {
  /** Told when an icon or its red dot comes or goes. */
  onChanged = () => {};
  /** By the activities' numbers. */
  private readonly faces = new Map<number, Node>();

  /** The containers: two fold-outs and two columns, as the layout numbers them. */
  constructor(private readonly contentArr: Node[]) {
    super();
  }

  override onLoad() {
    for (const activity of activities) {
      const icon = new ActivityIcon(activity);
      icon.face.name = activity.name;
      icon.onChanged = this.onChanged;
      this.faces.set(activity.id, icon.face);
      this.node.addComponent(icon);
    }
  }

  override start() {
    HttpHelper.get(
      serviceUrl('/game_nav.php'),
      (_, answer) => this.initIconPos(Array.isArray(answer) ? answer : activities),
      () => this.initIconPos(activities),
    );
  }

  private initIconPos(answer: (LayoutEntry | null)[]) {
    if (!this.isValid) return;
    const entries = answer.filter((entry) => entry !== null);
    // A list of nothing is a mistake, not a hall without activities.
    for (const { id, type } of (entries.length ? entries : [...activities]).sort(
      (a, b) => Number(b.sort) - Number(a.sort),
    )) {
      const face = this.faces.get(Number(id));
      // One that stands somewhere already was named twice.
      if (face?.isValid && !face.parent) this.contentArr[Number(type) - 1]?.addChild(face);
    }
    this.onChanged();
  }
}

import { ActivityIcon } from '~/activities/ActivityIcon';
import { activities } from '~/activities/activities';
import type { LayoutEntry } from '~/activities/activity';
import { HttpHelper, serviceUrl } from '~/common/net/HttpHelper';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';

/** The icons of all activities. The web platform decides where each one is; others are hidden. */
export class ActivityIcons extends Component {
  /** Called when an icon or its red dot appears or disappears. */
  onChanged = () => {};
  /** Two panels and two columns, in the order of their numbers in the layout. */
  contentArr!: Node[];
  /** The icons, by the number of their activity. */
  private readonly faces = new Map<number, Node>();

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
    // An empty list must be a mistake, so the default layout is used.
    const layout = entries.length ? entries : [...activities];
    for (const { id, type } of layout.sort((a, b) => (Number(b.sort) || 0) - (Number(a.sort) || 0))) {
      const face = this.faces.get(Number(id));
      // An icon that is listed twice keeps its first place.
      if (face?.isValid && !face.parent) this.contentArr[Number(type) - 1]?.addChild(face);
    }
    this.onChanged();
  }
}

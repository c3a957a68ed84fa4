import { UIManager } from '~/common/datamodel/hall/UIManager';
import { dotOf, iconButton } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Fields, Model } from '~/engine/observable';
import { Button } from '~/engine/widgets/button';
import type { Activity } from './activity';

/** What an answer changes about an activity's icon. Missing fields stay as they are. */
interface IconState {
  isThere?: boolean;
  /** Whether the red dot is on. */
  isWaiting?: boolean;
}

/** Shows and hides an activity's icon and its red dot. It belongs to another node, since the icon may be hidden. */
export class ActivityIcon extends Component {
  /** Called when the icon or its red dot appears or disappears. */
  onChanged = () => {};

  constructor(
    private readonly activity: Activity,
    readonly face = iconOf(activity),
    private readonly light: Node = dotOf(face),
  ) {
    super();
  }

  override onLoad() {
    const { activity, face } = this;
    activity.follow?.(this);
    if (activity.dot === 'unseen') face.getComponent(Button)!.onClicked = () => this.setState({ isWaiting: false });
  }

  /** Updates the icon with each answer that sets this field. */
  updateFrom<T extends Model, K extends keyof Fields<T> & string>(
    model: T,
    field: K,
    read: (answer: NonNullable<Fields<T>[K]>) => IconState,
  ) {
    this.bind(model, field, ({ value }) => {
      if (value != null) this.setState(read(value));
    });
  }

  /** The same for a mark in `UIManager`, which turns the red dot on by default. It may be on already. */
  updateFromMark(mark: number, read = (isSet: boolean): IconState => ({ isWaiting: isSet })) {
    const update = () => this.setState(read(UIManager.getTipsMark(mark)));
    if (UIManager.getTipsMark(mark)) update();
    this.bind(UIManager, 'tipsMarkChange', ({ value }) => {
      if (value === mark) update();
    });
  }

  setState({ isThere, isWaiting }: IconState) {
    const { face, light } = this;
    face.active = isThere ?? face.active;
    light.active = isWaiting ?? light.active;
    if (isThere === false && this.activity.endsForGood) {
      this.letGo();
      face.destroy();
    }
    this.onChanged();
  }
}

export const iconOf = ({ picture, caption, open, isSilent, isThereFromStart = false }: Activity) =>
  iconButton(`hall/icon/${picture}`, caption, open, { active: isThereFromStart, silent: isSilent });

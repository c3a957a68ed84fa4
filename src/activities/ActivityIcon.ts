import { UIManager } from '~/common/datamodel/hall/UIManager';
import { dotOf, iconButton } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Fields, Target } from '~/engine/observable';
import { Button } from '~/engine/widgets/button';
import type { Activity } from './activity';

/** What an answer says of an activity; what it leaves out stays as it was. */
interface News {
  isThere?: boolean;
  /** Whether the red dot is lit. */
  isWaiting?: boolean;
}

/** Keeps an activity's icon right, wherever its face stands. That may be hidden, so this lives on another node. */
export class ActivityIcon extends Component {
  /** Told when the face or its light comes or goes. */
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
    if (activity.dot === 'unseen') face.getComponent(Button)!.onClicked = () => this.tell({ isWaiting: false });
  }

  /** Reads the news from each answer that sets this field. */
  hear<T extends Target, K extends keyof Fields<T> & string>(
    model: T,
    field: K,
    read: (answer: NonNullable<Fields<T>[K]>) => News,
  ) {
    this.bind(model, field, ({ value }) => {
      if (value != null) this.tell(read(value));
    });
  }

  /** The same from a mark of the registry, which lights the icon unless told otherwise. */
  hearMark(mark: number, read = (isSet: boolean): News => ({ isWaiting: isSet })) {
    this.bind(UIManager, 'tipsMarkChange', ({ value }) => {
      if (value === mark) this.tell(read(UIManager.getTipsMark(mark)));
    });
  }

  tell({ isThere, isWaiting }: News) {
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

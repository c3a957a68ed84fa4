import { NickNameForm } from './NickNameForm';

/** The nickname can be changed once for free. */
export class changeName extends NickNameForm {
  protected override readonly isScoreCharged = false;
}

import { NickNameForm } from './NickNameForm';

/** The one change of the nickname that is free. */
export class changeName extends NickNameForm {
  protected override readonly isScoreCharged = false;
}

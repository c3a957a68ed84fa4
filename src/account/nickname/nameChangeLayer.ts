import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { NickNameForm } from './NickNameForm';
import { randomName } from './randomNames';

const PRICE = 100_000;

/** A further change of the nickname, for coins. The dice suggest a name. */
export class nameChangeLayer extends NickNameForm {
  protected override readonly isScoreCharged = true;

  override onLoad() {
    this.m_name.text = AccountInfo.nickName;
  }

  onClickRandomName() {
    this.m_name.text = randomName();
  }

  protected override objection() {
    if (this.m_name.text === AccountInfo.nickName) return '新昵称与原昵称相同，不需要修改！';
    return AccountInfo.score < PRICE ? '您的金币数少于10万，不能修改昵称！' : '';
  }
}

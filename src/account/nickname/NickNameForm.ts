import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallConnection } from '~/common/net/connections';
import { ask, PATIENCE } from '~/common/ui/ask';
import { showTips } from '~/common/ui/screens';
import type { EditBox } from '~/engine/widgets/editBox';
import { AccountForm } from '../form/AccountForm';

const DONE = 1;
const WORDS: Record<number, string> = { 2: '正在游戏中，请退出游戏后修改！' };

/** Asks the hall whether a name is free, then for the change. */
export abstract class NickNameForm extends AccountForm {
  m_name!: EditBox;
  /** The change costs coins. */
  protected abstract readonly isScoreCharged: boolean;

  protected override send() {
    const name = this.m_name.text;
    ask(this, AccountInfo, 'isNickNameValid', () => AccountInfo.sendCheckNickNameRequest(name), {
      button: this.m_submit,
      seconds: PATIENCE,
      onAnswer: (isFree) => {
        if (isFree) this.change(name);
        else this.say('您输入的昵称与其他玩家重复，请重新输入！');
      },
    });
  }

  private change(name: string) {
    const send = () => AccountInfo.sendChangeNickNameRequest(name, this.isScoreCharged);
    ask(this, AccountInfo, 'updateNickName', send, {
      button: this.m_submit,
      seconds: PATIENCE,
      onAnswer: ({ code }) => {
        if (code === DONE) this.succeed();
        else this.say(WORDS[code] ?? '不好意思，昵称修改失败！');
      },
      onNoAnswer: () => this.findOut(name),
    });
  }

  /** The hall may have changed the name without an answer. A new login says which name the player has by now. */
  private findOut(name: string) {
    ask(this, AccountInfo, 'userInfoAccount', () => HallConnection.lose(), {
      button: this.m_submit,
      seconds: PATIENCE,
      onAnswer: ({ nickName }) => nickName === name && this.succeed(),
    });
  }

  private succeed() {
    showTips('恭喜你，昵称修改成功！');
    this.node.destroy();
  }
}

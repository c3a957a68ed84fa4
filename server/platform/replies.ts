import { SendWebMd5String, serviceSignature } from '~/common/net/signing';
import { playerHere } from '../core/accounts';
import type { Player } from '../core/players';
import { fieldsOf, type Page } from '../core/web';

type Fields = Record<string, string>;

// For paths that end in ".php"
export const accept = (msg = '') => ({ code: 0, msg });
export const refuse = (msg: string, code = 1) => ({ code, msg });

/** Answers signed forms. Without the player's input the client sends an empty form. */
export const signedForm =
  (answer: (form: Fields, from: string) => object): Page =>
  ({ form: { sign, ...fields }, from }) => {
    if (!sign) return refuse('请填写完整');
    return sign === SendWebMd5String(fields) ? answer(fields, from) : refuse('签名错误');
  };

export const NOT_SIGNED_IN = '请重新登录';

/** Answers signed forms about the player's own account. He must have signed in from the same address. */
export const ownForm = (answer: (player: Player, form: Fields) => object) =>
  signedForm((form, from) => {
    const player = playerHere(form, from);
    return player ? answer(player, form) : refuse(NOT_SIGNED_IN);
  });

// For paths that begin with "/service"
export const grant = (data: object = {}, msg = '') => ({ isSuccess: true, msg, data });
export const deny = (message: string) => ({ isSuccess: false, error: { message } });

/** Answers signed requests in Base64. */
export const service =
  (answer: (fields: Fields, from: string) => object): Page =>
  ({ body, from }) => {
    const { sign, ...fields } = fieldsOf(atob(body));
    return sign === serviceSignature(fields) ? answer(fields, from) : deny('签名错误');
  };

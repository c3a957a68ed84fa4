/*
 * Keeps what players can change about themselves and puts together the record sent at login. Name,
 * face and gender are written to the player itself, where the rest of the server reads them;
 * signature, platform face and two flags are kept in a part of their own. A new nickname must pass
 * refuseName before the handler stores it.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { accountOf } from '../core/accounts';
import { hallAnswers } from '../core/answers';
import { claim, isTaken } from '../core/claims';
import { trade } from '../core/goods';
import { ONLINE_GIFTS } from '../core/onlineGifts';
import { COINS, type Player, partOf, world } from '../core/players';
import { wornSkin } from '../core/skins';
import { tutorial } from '../core/tutorial';
import { paid } from './payments';

const RC_OK = 1;
const NAME_IN_USE = 2;

/** What changing the nickname costs, after the first change. */
const NAME_PRICE = 100_000;
const LONGEST_SIGNATURE = 50;

const LAUNCH_GIFT = 'launch gift';

const profile = partOf('profile', () => ({ signature: '', platformFace: '', isChangeNickName: false, wasHere: false }));

/** The player's data in the answer to the login. */
export function loginRecord(player: Player) {
  // wasHere is read before it is set, so isRegister is true in the first record only. Taking it
  // out of the spread also keeps it from the client.
  const { wasHere, ...shown } = profile(player);
  profile(player).wasHere = true;
  const { userId, gameId, nickName, faceID, gender, memberOrder, gunLevel } = player;
  return {
    ...shown,
    userID: userId,
    gameID: gameId,
    faceID,
    gender,
    nickName,
    isRegister: !wasHere,
    noviceStep: tutorial(player).steps,
    memberOrder,
    totalPay: paid(player),
    firstGift: isTaken(player, LAUNCH_GIFT),
    multiple: gunLevel,
    skinID: wornSkin(player),
  };
}

/**
 * Compares exactly, case included, and with every player, the asking one too. That is why
 * refuseName tests for the player's own name first: otherwise he would get code 4 instead of 7.
 */
const isNameFree = (name: string) => [...world.players.values()].every(({ nickName }) => nickName !== name);

/** Why a new nickname is refused, or `undefined`. */
function refuseName(player: Player, nickName: string, isScoreCharged: boolean) {
  if (player.game) return { code: 2, msg: '游戏中不能修改昵称' };
  // Length counts UTF-16 units: a common Chinese character is one, most emoji are two.
  if (nickName.length < 2 || nickName.length > 12) return { code: 3, msg: '昵称长度不符合要求' };
  if (nickName === player.nickName) return { code: 7, msg: '新昵称与原昵称相同' };
  if (!isNameFree(nickName)) return { code: 4, msg: '昵称已被使用' };
  // This must stay the last check, since trade takes the coins: a refusal after it would cost the
  // player 100,000 for nothing. Without a charge, the change passes only while isChangeNickName is
  // still false.
  const isAllowed = isScoreCharged
    ? trade(player, [{ goodsID: COINS, goodsCount: -NAME_PRICE }])
    : !profile(player).isChangeNickName;
  if (!isAllowed) return { code: 5, msg: '修改昵称需要花费10万金币' };
  return undefined;
}

export default hallAnswers({
  [CMD_HALL.CHANGE_FACEID]: (player, { faceID }) => {
    player.faceID = faceID;
    return { code: RC_OK };
  },

  [CMD_HALL.CHANGE_SIGNATURE]: (player, { signature }) => {
    if (signature.length > LONGEST_SIGNATURE) return { code: 2 };
    profile(player).signature = signature;
    return { code: RC_OK };
  },

  [CMD_HALL.CHANGE_NICK_NAME]: (player, request) => {
    const refused = refuseName(player, request.nickName, request.isScoreCharged);
    if (refused) return refused;
    player.nickName = request.nickName;
    profile(player).isChangeNickName = true;
    return { code: RC_OK, msg: '修改成功' };
  },

  // Reserves nothing; the name is checked again when it is changed.
  [CMD_HALL.CHECK_NICK_NAME]: (_, { nickName }) => ({ code: isNameFree(nickName) ? RC_OK : NAME_IN_USE }),

  [CMD_HALL.CHANGE_GENDER]: (player, { gender }) => {
    player.gender = gender;
    return { code: RC_OK };
  },

  [CMD_HALL.CHANGE_PLATFORM_FACE]: (player, { platformFace }) => {
    profile(player).platformFace = platformFace;
    return { code: RC_OK };
  },

  [CMD_HALL.SETBINDINGINFO]: (player) => ({ code: accountOf(player).phone ? RC_OK : 0 }),

  [CMD_HALL.GET_GUNLEAVE]: ({ gunLevel }) => ({ multiple: gunLevel }),

  [CMD_HALL.FREE_GIFT_INFO]: () => ({ list: ONLINE_GIFTS }),

  [CMD_HALL.FIRST_GIFT_INFO]: (player) => claim(player, LAUNCH_GIFT, '1001:10000|1202:3'),

  [CMD_HALL.GUIDECOMPLETE]: (player, { guidePoint }) => {
    tutorial(player).steps = guidePoint;
    return undefined;
  },
});

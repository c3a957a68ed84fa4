import { afterAll, beforeAll, expect, test } from 'vitest';
import { give } from '#server/core/players';
import { accountOf } from '#server/platform/accounts';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { BountyInfo } from '~/common/datamodel/hall/BountyInfo';
import { GuideInfo } from '~/common/datamodel/hall/GuideInfo';
import { HallActivityInfo } from '~/common/datamodel/hall/HallActivityInfo';
import { HallExternInfo } from '~/common/datamodel/hall/HallExternInfo';
import { HallFortUpgradeInfo } from '~/common/datamodel/hall/HallFortUpgradeInfo';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { InvitationInfo } from '~/common/datamodel/hall/InvitationInfo';
import { KefuInfo } from '~/common/datamodel/hall/KefuInfo';
import type { Fields, Target } from '~/engine/observable';
import { ask, signIn } from './client';

/** Goods that the requests below use up. */
const HELD: [number, number][] = [
  [1110, 2],
  [1258, 1],
  [1121, 100],
];

let client: Awaited<ReturnType<typeof signIn>>;
beforeAll(async () => {
  client = await signIn();
  accountOf(client.player).phone = '13800000000';
  for (const [id, count] of HELD) give(client.player, id, count);
});
afterAll(() => client.close());

/** A request, and the field that its answer fills: with a record that holds this, or with exactly this value. */
function row<T extends Target, K extends keyof Fields<T> & string>(
  model: T,
  field: K,
  send: () => void,
  expected: unknown = expect.anything(),
) {
  return { name: `${model._namespace}.${field}`, answer: () => ask(model, field, send), expected };
}
const granted = expect.objectContaining({ code: 0 });
const filled = expect.arrayContaining([expect.anything()]);

test.each([
  row(AccountInfo, 'isNickNameValid', () => AccountInfo.sendCheckNickNameRequest('新名字'), true),
  row(AccountInfo, 'nickName', () => AccountInfo.sendChangeNickNameRequest('新名字'), '新名字'),
  row(AccountInfo, 'faceId', () => AccountInfo.sendChangeFaceIdRequest(3), 3),
  row(AccountInfo, 'underwrite', () => AccountInfo.sendChangeSignatureRequest('你好'), '你好'),
  row(AccountInfo, 'gender', () => AccountInfo.sendChangeGenderRequest(1), 1),
  row(AccountInfo, 'headFileMD5', () => AccountInfo.sendSetPlatformFaceRequest('a.png'), 'a.png'),
  row(AccountInfo, 'bindingInfo', () => AccountInfo.sendSetBindingInfo(), true),
  row(AccountInfo, 'gunLeavel', () => AccountInfo.sendGetGunLeave(), 900),
  row(AccountInfo, 'SkinInfo', () => AccountInfo.sendIntoSkinInfo(), filled),
  row(AccountInfo, 'useSkinInfo', () => AccountInfo.sendUseSkinInfo(1), granted),
  row(AccountInfo, 'freeGiftList', () => AccountInfo.sendNoParam(), filled),
  row(HallGoodsInfo, 'goodsListInfo', () => HallGoodsInfo.sendGoodslistInfoRequest(), filled),
  row(
    HallGoodsInfo,
    'goodsInfo',
    () => HallGoodsInfo.sendGoodsInfoRequest(1201),
    expect.objectContaining({ goodsID: 1201 }),
  ),
  row(HallGoodsInfo, 'useGoodsInfo', () => HallGoodsInfo.sendUseGoodsRequest(1258), granted),
  row(HallGoodsInfo, 'queryUserInfo', () => HallGoodsInfo.sendQueryUserInfosRequest(client.player.userId, 0), granted),
  row(HallGoodsInfo, 'giveGoodsInfo', () => HallGoodsInfo.sendGiveGoodsRequest(1, 1201, 1)),
  row(HallGoodsInfo, 'giveHistory', () => HallGoodsInfo.sendQueryGiveHistory()),
  row(HallGoodsInfo, 'composeGoodsInfo', () => HallGoodsInfo.sendComposeGoods(1)),
  row(HallGoodsInfo, 'offsetGoodsInfo', () => HallGoodsInfo.sendYuShiAndDantouExchangeGoodsInfo(1110, 2, 1111)),
  row(GuideInfo, 'firstGift', () => GuideInfo.sendRecvFirstGift(), granted),
  row(HallExternInfo, 'BackQueryExchangeItem', () => HallExternInfo.sendRequestQueryExchangeItem(), filled),
  row(HallExternInfo, 'BackQueryExchangeRecentList', () => HallExternInfo.sendQueryExchangeRecentList(), filled),
  row(HallFortUpgradeInfo, 'fortMultipleInfoList', () => HallFortUpgradeInfo.sendFortUpgradeInfoRequest(), filled),
  row(HallFortUpgradeInfo, 'exchangeActivityReward', () => HallFortUpgradeInfo.sendRequestFortLevelRequest(11)),
  row(
    KefuInfo,
    'sendQuestion',
    () => KefuInfo.sendQuestionRequest({ type: 1, number: '1', content: '在吗？' }),
    granted,
  ),
  row(
    KefuInfo,
    'commonQuestion',
    () => KefuInfo.sendCommonQuestionRequest(),
    expect.objectContaining({ list: filled }),
  ),
  row(InvitationInfo, 'invitationCode', () => InvitationInfo.sendSignRequest('x')),
  row(HallActivityInfo, 'activityInfoList', () => HallActivityInfo.sendActivityInfoListRequest()),
  row(BountyInfo, 'bountyState', () => BountyInfo.sendGetBountyStateRequest()),
  row(BountyInfo, 'bountyInfomation', () => BountyInfo.sendInitBountyRequest()),
  row(BountyInfo, 'bountyTask', () => BountyInfo.sendGetTaskRequest(1, 1, 1)),
  row(BountyInfo, 'bountyCheckState', () => BountyInfo.sendCheckStateRequest(1)),
])('the hall answers $name', async ({ answer, expected }) => {
  expect(await answer()).toEqual(expected);
});

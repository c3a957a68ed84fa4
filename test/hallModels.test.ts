/*
 * Sends requests to the hall through the client's models and checks the field that an answer sets.
 * `row` binds a model, a field, a request and an expected value into one case, and `test.each`
 * plays the cases through `ask`, all with one client that is opened once. What a case changes at
 * the hall stays for those after it, so the order of the table is part of the test. The last test
 * turns to the login and closes the hall for a moment.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { accountOf } from '#server/core/accounts';
import { give } from '#server/core/players';
import { closing } from '#server/hall/login';
import { MatchInfo } from '~/app/outside/MatchInfo';
import { MessageBoardInfo } from '~/app/outside/MessageBoardInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { BountyInfo } from '~/common/datamodel/hall/BountyInfo';
import { GuideInfo } from '~/common/datamodel/hall/GuideInfo';
import { HallActivityInfo } from '~/common/datamodel/hall/HallActivityInfo';
import { HallExternInfo, TX_ALIPAY, TX_WECHAT } from '~/common/datamodel/hall/HallExternInfo';
import { HallFortUpgradeInfo } from '~/common/datamodel/hall/HallFortUpgradeInfo';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { InvitationInfo } from '~/common/datamodel/hall/InvitationInfo';
import { KefuInfo } from '~/common/datamodel/hall/KefuInfo';
import { MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { RankingInfo } from '~/common/datamodel/hall/RankingInfo';
import { RescueCoinInfo } from '~/common/datamodel/hall/RescueCoinInfo';
import { ServerInfo } from '~/common/datamodel/hall/ServerInfo';
import { SignInfo } from '~/common/datamodel/hall/SignInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { ZhaoCaiInfo } from '~/common/datamodel/hall/ZhaoCaiInfo';
import type { Fields, Model } from '~/engine/observable';
import { ask, openClient } from './help/client';

/** Goods for the requests below. */
const HELD: [number, number][] = [
  [1110, 2],
  [1258, 1],
  [1121, 100],
  [1003, 1000],
];

/**
 * Filled by `beforeAll`, but the table below is built earlier, while the tests are being
 * collected. A row may therefore use `client` only inside its arrow function:
 * `client.player.userId` written directly as an argument of `row` would be read from undefined and
 * stop the whole file.
 */
let client: Awaited<ReturnType<typeof openClient>>;
beforeAll(async () => {
  client = await openClient();
  // Written straight into the account on the server, since no request in the table sets a phone
  // number.
  accountOf(client.player).phone = '13800000000';
  // Must come after `openClient`, which supplies the player, and before the first row. The amounts
  // cover the rows that name these goods: 1258 is given once and used once, and the exchange of
  // 1110 names exactly the 2 that are given. A new row that needs other goods wants an entry in
  // `HELD` or an earlier row that grants them.
  for (const [id, count] of HELD) give(client.player, id, count);
});
// Wrapped in a function, because `client` is still undefined when this line runs.
afterAll(() => client.close());

/** A request, and the field that its answer sets: to an object with these fields, or to exactly this value. */
function row<T extends Model, K extends keyof Fields<T> & string>(
  model: T,
  field: K,
  send: () => void,
  expected: unknown = expect.anything(),
) {
  // `answer` is a function so that nothing is sent while the table is being built; the request is
  // left to `ask`. The type of `field` admits just the names of the model's own fields, so a
  // misspelt one doesn't compile. Without a fourth argument `expected` matches whatever is neither
  // null nor undefined. An explicit null is kept, as a default value replaces only undefined: the
  // row for `BackRecvBenefit` relies on that.
  return { name: `${model._namespace}.${field}`, answer: () => ask(model, field, send), expected };
}
/**
 * Looks at `code` alone, so a row with it passes whatever else the answer carries: `{ code: 0, id:
 * 7 }` matches, `{ code: 1 }` doesn't. Rows that care about another field bring their own matcher.
 */
const granted = expect.objectContaining({ code: 0 });
/**
 * Shows that the hall also answers a request it turns down, instead of leaving the client waiting.
 * The row with day -3 uses it, right after the same kind of request was granted for day 1.
 */
const refused = expect.objectContaining({ code: 1 });
/**
 * An array with at least one entry that is neither null nor undefined. `arrayContaining` with an
 * empty list would accept an empty array as well, so the inner matcher is what demands content.
 */
const filled = expect.arrayContaining([expect.anything()]);
/**
 * For answers that wrap their entries in an object: `{ list: [] }` fails, `{ list: [5] }` passes,
 * and further fields don't matter.
 */
const listed = expect.objectContaining({ list: filled });

// The order counts where rows share state. The sign-up for match 1 comes first, so the query after
// it finds `signUpCount` 1, and the cancellation then returns `ServerID` 0. Several rows wait for
// the same field, such as the three for `taskList`, so a title can appear more than once and the
// position in the table tells them apart. Two requests of `RankingInfo` are paired with
// `TaskSystemInfo`, because their answers set `MammonInfo` and `WinRaceInfo` there. A row without
// an expected value proves only that its field gets a value.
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
  row(HallGoodsInfo, 'queryUserInfo', () => HallGoodsInfo.sendGiveUserInfoRequest(client.player.gameId), granted),
  row(HallGoodsInfo, 'giveGoodsInfo', () => HallGoodsInfo.sendGiveGoodsRequest(1, 1201, 1)),
  row(HallGoodsInfo, 'giveHistory', () => HallGoodsInfo.sendQueryGiveHistory()),
  row(HallGoodsInfo, 'composeGoodsInfo', () => HallGoodsInfo.sendComposeGoods(1)),
  row(HallGoodsInfo, 'offsetGoodsInfo', () => HallGoodsInfo.sendYuShiAndDantouExchangeGoodsInfo(1110, 2, 1111)),
  row(GuideInfo, 'firstGift', () => GuideInfo.sendRecvFirstGift(), granted),
  row(HallExternInfo, 'BackQueryExchangeItem', () => HallExternInfo.sendRequestQueryExchangeItem(), filled),
  row(HallExternInfo, 'BackQueryExchangeRecentList', () => HallExternInfo.sendQueryExchangeRecentList(), filled),
  row(HallExternInfo, 'BackPresentToMoney', () => HallExternInfo.sendPresentToMoney(1, 'me', TX_WECHAT), granted),
  row(HallExternInfo, 'BackPresentToMoney', () => HallExternInfo.sendTestPresentToMoney(2, 'me', TX_ALIPAY), granted),
  row(HallExternInfo, 'ExchangeGoodsInfo', () => HallExternInfo.sendExChangeGoods(11), granted),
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
  row(MatchInfo, 'matchSignUp', () => MatchInfo.sendMatchSignUp(1), granted),
  row(MatchInfo, 'matchServerInfoList', () => MatchInfo.sendQueryMatchServerInfo([1]), [
    { ServerID: 1, signUpCount: 1 },
  ]),
  row(MatchInfo, 'userMatchInfo', () => MatchInfo.sendCancleSignUp(1), { ServerID: 0 }),
  row(HallActivityInfo, 'activityInfoList', () => HallActivityInfo.sendActivityInfoListRequest()),
  row(BountyInfo, 'bountyState', () => BountyInfo.sendGetBountyStateRequest()),
  row(BountyInfo, 'bountyInfomation', () => BountyInfo.sendInitBountyRequest()),
  row(BountyInfo, 'bountyTask', () => BountyInfo.sendGetTaskRequest(1, 1, 1)),
  row(BountyInfo, 'bountyCheckState', () => BountyInfo.sendCheckStateRequest(1)),
  row(PayInfo, 'orderItemList', () => PayInfo.sendPayOrderItemsRequest(), filled),
  row(PayInfo, 'firePayOrderItem', () => PayInfo.sendFirePayOrderItemsRequest(), listed),
  row(PayInfo, 'firstChargeData', () => PayInfo.sendFirstChargeRequest(), listed),
  row(PayInfo, 'limitGift', () => PayInfo.sendLimitGiftrequest()),
  row(PayInfo, 'dayDiscount', () => PayInfo.sendQueryPayOrderItemRequset(), listed),
  row(PayInfo, 'weekDiscount', () => PayInfo.sendQueryWeekDiscountRequset(), listed),
  row(PayInfo, 'exchagneJiayoubao', () => PayInfo.sendExchangeJiayoubao(181), listed),
  row(PayInfo, 'autoFireCard', () => PayInfo.sendAutoFireCardRequest()),
  row(PayInfo, 'DaoJuLiBaoDataWild', () => PayInfo.sendQueryDaoJuLiBaoRequest(1)),
  row(PayInfo, 'DaoJuLiBaoDataScatter', () => PayInfo.sendQueryDaoJuLiBaoRequest(2)),
  row(PayInfo, 'hongbaoJiasu', () => PayInfo.sendHongbaoJiasu()),
  row(PayInfo, 'backBuyGiftToItems', () => PayInfo.sendBuyGiftToItemsRequest({ itemId: 10201, num: 2 }), granted),
  row(PayInfo, 'backBuyGiftToItems', () => PayInfo.sendQueryFreeScoreRequest()),
  row(PayInfo, 'exchagneJiayoubao', () => PayInfo.sendGetGiftScoreRequest(100), listed),
  row(PayInfo, 'ChargeOrderState', () => PayInfo.sendQueryChargeOrderState()),
  row(PayInfo, 'ChargeOrderInfo', () => PayInfo.sendQueryChargeOrderInfo()),
  row(PayInfo, 'vipPrivilegeInfoList', () => PayInfo.sendQueryVipPrivilegenInfoList()),
  row(PayInfo, 'VipReward', () => PayInfo.sendTakeVipPrivilegeReward(1)),
  row(PayInfo, 'paymentNofity', () => PayInfo.sendPaymentNotifyRequest(), []),
  row(PayInfo, 'weekCardData', () => PayInfo.sendQueryWeekCardRequest(1)),
  row(PayInfo, 'monthCardData', () => PayInfo.sendQueryWeekCardRequest(2)),
  row(PayInfo, 'ZhizunCardData', () => PayInfo.sendQueryWeekZZCardRequest(), listed),
  row(PayInfo, 'BackRecvWeekCardNew', () => PayInfo.sendRecvWeekCardNew(1)),
  row(PayInfo, 'investPlan', () => PayInfo.sendQueryInvestPlan(), filled),
  row(PayInfo, 'BackRecvInvestPlan', () => PayInfo.sendRecvInvestPlan(1, 1)),
  row(PayInfo, 'NewPlayerPackage', () => PayInfo.sendQueryNewPlayerPackageInfo()),
  row(PayInfo, 'RecvElevenGift', () => PayInfo.sendQueryElevenGiftInfo()),
  row(PayInfo, 'double11Gift', () => PayInfo.sendQueryDouble11GiftRequset()),
  row(PayInfo, 'BackDouble11Lottery', () => PayInfo.sendQueryDouble11Lottery(1)),
  row(PayInfo, 'BackDouble11Reword', () => PayInfo.sendQueryDouble11Reword(1)),
  row(PayInfo, 'OpenTask', () => PayInfo.sendQueryDayTaskHBState()),
  row(PayInfo, 'DayTask', () => PayInfo.sendQueryIntoDayTask(), listed),
  row(PayInfo, 'DoTask', () => PayInfo.sendQueryDoDayTask(1)),
  row(PayInfo, 'RewardVideoStatus', () => PayInfo.sendRewardVideoStatus()),
  row(PayInfo, 'RewardVideoInfo', () => PayInfo.sendGetRewardVideo(), granted),
  row(TaskSystemInfo, 'taskList', () => TaskSystemInfo.sendIntoTimeGift(), filled),
  row(TaskSystemInfo, 'taskList', () => TaskSystemInfo.sendIntoTaskWin(), filled),
  row(TaskSystemInfo, 'taskList', () => TaskSystemInfo.sendIntoDayTask(), filled),
  row(TaskSystemInfo, 'taskItem', () => TaskSystemInfo.sendDoTimeGift({ id: 1 })),
  row(TaskSystemInfo, 'taskItem', () => TaskSystemInfo.sendDoTaskWin({ id: 1 }), granted),
  row(TaskSystemInfo, 'taskItem', () => TaskSystemInfo.sendDoDayTask({ id: 1 }), granted),
  row(TaskSystemInfo, 'Novice7dayInfo', () => TaskSystemInfo.sendNovice7dayIntoDayTask(), listed),
  row(TaskSystemInfo, 'Novice7dayReward', () => TaskSystemInfo.sendNovice7dayDone({ day: 1, id: 1 }), granted),
  row(TaskSystemInfo, 'Novice7dayReward', () => TaskSystemInfo.sendNovice7dayDone({ day: -3, id: 2 }), refused),
  row(TaskSystemInfo, 'Novice7dayRedPacket', () => TaskSystemInfo.sendNovice7dayOpenRedPacket({ day: 1 })),
  row(TaskSystemInfo, 'SevenNightState', () => TaskSystemInfo.sendSevenNightQuery()),
  row(TaskSystemInfo, 'SevenNightInfo', () => TaskSystemInfo.sendSevenNightInfo(), listed),
  row(TaskSystemInfo, 'SevenNightGet', () => TaskSystemInfo.sendSevenNightGet({ id: 1 })),
  row(TaskSystemInfo, 'MidautumnState', () => TaskSystemInfo.sendMidautumnStateQuery()),
  row(TaskSystemInfo, 'ZhuanzhuanLeInfo', () => TaskSystemInfo.sendQueryZhuanzhuanleInfo(), listed),
  row(TaskSystemInfo, 'ZhuanzhuanLeMulti', () => TaskSystemInfo.sendFireZhuanzhuanleMulti(1)),
  row(TaskSystemInfo, 'ZhuanzhuanLeReward', () => TaskSystemInfo.sendTakeZhuanzhuanleReward(1)),
  row(TaskSystemInfo, 'doubleSection', () => TaskSystemInfo.sendDoubleSectionQuery()),
  row(TaskSystemInfo, 'TodayPrize', () => TaskSystemInfo.sendGetTodayGift(1), granted),
  row(TaskSystemInfo, 'LoginDayPrize', () => TaskSystemInfo.sendGetLoginGift(1)),
  row(
    TaskSystemInfo,
    'wordExchange',
    () => TaskSystemInfo.sendChangeWordReward(1),
    expect.objectContaining({ code: 1, id: 1 }),
  ),
  row(TaskSystemInfo, 'LuckyLotteryInfo', () => TaskSystemInfo.sendLuckyLotteryQuery(), listed),
  row(TaskSystemInfo, 'LuckyLotteryResult', () => TaskSystemInfo.sendLuckyLotteryDone(1, 1)),
  row(TaskSystemInfo, 'ShareInfo', () => TaskSystemInfo.sendQueryShareInfo(), listed),
  row(TaskSystemInfo, 'ShareReward', () => TaskSystemInfo.sendTakeShareReward(), granted),
  row(TaskSystemInfo, 'GrowthFundInfo', () => TaskSystemInfo.sendGrowthFundInfo(), listed),
  row(TaskSystemInfo, 'GrowthFundTakeInfo', () => TaskSystemInfo.sendGrowthFundTake(1, 1)),
  row(TaskSystemInfo, 'MammonInfo', () => TaskSystemInfo.sendQueryMammonInfo()),
  row(TaskSystemInfo, 'WinRaceInfo', () => TaskSystemInfo.sendQueryWinRaceInfo(), listed),
  row(TaskSystemInfo, 'MammonInfo', () => RankingInfo.sendQueryLoveLinesActivityRequest()),
  row(TaskSystemInfo, 'WinRaceInfo', () => RankingInfo.sendQueryBoxRankingRequest(), listed),
  row(TaskSystemInfo, 'SuperAwardsInfo', () => TaskSystemInfo.sendQuerySuperAwardsInfo()),
  row(TaskSystemInfo, 'SuperAwardsReserveInfo', () => TaskSystemInfo.sendQuerySuperAwardsReserveInfo(441)),
  row(TaskSystemInfo, 'SuperAwardsCanBuyInfo', () => TaskSystemInfo.sendQuerySuperAwardsBuyInfo(441)),
  row(MessageInfo, 'userLogonMsg', () => MessageInfo.sendRequestMessageRequest(), filled),
  row(MessageInfo, 'readLogonMsg', () => MessageInfo.sendReadtMessageRequest(1), granted),
  row(MessageInfo, 'recvGoods', () => MessageInfo.sendExchangeEmailRequest(2), granted),
  row(MessageBoardInfo, 'messageBoardInfoList', () => MessageBoardInfo.sendMessageBoardInfoRequest('你好'), filled),
  row(RankingInfo, 'wealthRankList', () => RankingInfo.sendScoreActivityRequest()),
  row(RankingInfo, 'titleInfoList', () => RankingInfo.sendQueryQueryTitleInfoRequest(), filled),
  row(SignInfo, 'intoSignInfo', () => SignInfo.sendIntoSignRequest(), listed),
  row(SignInfo, 'sign', () => SignInfo.sendSignRequest(), granted),
  row(RescueCoinInfo, 'BackQueryBenefit', () => RescueCoinInfo.sendQueryBenefitRequest(), granted),
  row(RescueCoinInfo, 'BackRecvBenefit', () => RescueCoinInfo.sendRecvBenefitRequest(), null),
  row(ZhaoCaiInfo, 'backQueryCallMoney', () => ZhaoCaiInfo.sendQueryCallMoney(), granted),
  row(ZhaoCaiInfo, 'backCallMoney', () => ZhaoCaiInfo.sendGameCallMoney(), granted),
  row(ZhaoCaiInfo, 'backMonthlyBonus', () => ZhaoCaiInfo.sendRecvCallMoney()),
  row(ServerInfo, 'serverOnlineList', () => ServerInfo.sendQueryServerOnlineRequest([1, 2]), filled),
])('the hall answers $name', async ({ answer, expected }) => {
  // `toEqual` takes both kinds of expectation: matchers such as `granted` decide for themselves,
  // while plain values are compared in full. For `userMatchInfo` an additional field with a value
  // would fail the row, whereas one that is undefined is ignored.
  expect(await answer()).toEqual(expected);
});

// The client is connected already, so the login is sent again over the open connection, and both
// outcomes can be seen without a new client.
test('a closed hall returns the reason at the login', async () => {
  // `closing` is an object of the server's module that this process shares, so the assignment
  // takes effect at once, without a request. It has to be undone below before another login can
  // succeed.
  closing.reason = '服务器维护中';
  // The same request serves both halves, so the difference in the results can only come from
  // `closing`.
  const login = () => AccountInfo.sendSimulatorLoginRequest('');
  // The refusal is read from `loginResult`, the admission from `userInfoAccount`, so the two calls
  // of `ask` wait for different fields.
  expect(await ask(AccountInfo, 'loginResult', login)).toBe(3);
  closing.reason = '';
  // `toMatchObject` checks the id alone. It must be that of the player from `beforeAll`: the
  // refusal in between must not lead to a new account.
  expect(await ask(AccountInfo, 'userInfoAccount', login)).toMatchObject({ userID: client.player.userId });
});

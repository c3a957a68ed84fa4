/*
 * Builds the login scene's nodes and hands the parts that change to the `login` component. The
 * labels start empty and the head is only a first picture: `onLoad` and `showUserAccount` fill
 * them in, so the fields must be set before `onLoad` runs. Taps go back to the component's
 * methods, except for the repair button, which calls `repairClient` itself.
 */
import { agreementLine } from '~/account/agreementLine';
import { prefab } from '~/common/ui/prefab';
import { button, clickable, drawing, iconButton, label, node, row, sprite } from '~/common/widget/kit';
import { life } from '~/common/widget/life';
import { money, pillSteps, TEXT } from '~/common/widget/look';
import { fromBottom, fromTop, view } from '~/engine/view';
import { repairClient } from '~/platform/update/repairClient';
import { login } from './login';

const ACCOUNT = { width: 700, height: 92 };

export default prefab(login, (self) => {
  // Places inside the bar count from its middle, so `50 - right` is -300: 50 in from the left edge
  // at -350.
  const right = ACCOUNT.width / 2;
  self.m_accountHead = sprite('hall/head/head0', { x: 50 - right, scale: 0.45 });
  self.m_accountLabel = label('', { ...TEXT.body, fit: 380 }, { x: 210 - right, anchorX: 0 });
  self.m_account = clickable(
    drawing(
      ACCOUNT.width,
      ACCOUNT.height,
      pillSteps(ACCOUNT.width, ACCOUNT.height, 28),
      { y: -249 },
      self.m_accountHead,
      label('账号：', TEXT.body, { x: 110 - right, anchorX: 0 }),
      self.m_accountLabel,
      drawing(44, 28, [{ kind: 'poly', points: [2, 0, 42, 0, 22, 26], fill: '#FFC62A' }], { x: right - 56 }),
    ).node,
    () => self.onClickAccountList(),
  );
  // Shares the quick start button's height. That button reaches 476 × 1.3 / 2 ≈ 309 to the right,
  // so at 236 the countdown stands on it.
  self.m_timeLabel = label('', money(40), { x: 236, y: -411 });
  const agreement = agreementLine({ y: -712 });
  self.m_agreement = agreement.node;
  self.m_xieyi = agreement.toggle;
  self.m_versionLabel = label('', TEXT.caption);

  // `checkService` hides this whole node while the service is stopped. The logo and the version
  // number stay outside it to remain visible.
  self.m_controls = node(
    {},
    iconButton('hall/icon/settings', '修复', repairClient, { x: 300, y: fromTop(110) }),
    iconButton('hall/icon/service', '客服', () => self.onClickKefu(), { x: 448, y: fromTop(110) }),
    self.m_account,
    button('快速开始', 'green', () => self.onClickGuestLogin(), {
      size: 'large',
      width: 476,
      scale: 1.3,
      y: -411,
      name: 'fastLogin',
    }),
    self.m_timeLabel,
    row(
      { gap: 32, height: 104, y: -574 },
      button('手机登录', 'blue', () => self.onClickPhoneLogin(), { size: 'large', width: 334 }),
      button('账号登录', 'blue', () => self.onClickAccountLogin(), { size: 'large', width: 334 }),
    ),
    self.m_agreement,
  );
  return node(
    { width: view.width, height: view.height },
    sprite('hall/bg/login'),
    life('login'),
    clickable(sprite('hall/bg/logo', { y: 500 }), () => self.onClickChangeServer()),
    self.m_controls,
    row({ gap: 8, height: 40, x: 428, y: fromBottom(40) }, label('版本号', TEXT.caption), self.m_versionLabel),
  );
});

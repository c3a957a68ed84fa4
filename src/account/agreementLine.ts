/*
 * Builds a single row: the check box, words that toggle it when tapped, and two links that open
 * the agreement popup, each at its own page. The caller gets the row to place and the toggle to
 * work with.
 */
import { openPrefab } from '~/common/ui/screens';
import { checkBox, clickable, label, node, type Place, row } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import type { TextStyle } from '~/engine/text';
import { AGREEMENT, PRIVACY } from './userAgreement';

/** High enough for a finger. */
const HEIGHT = 88;

function words(text: string, style: TextStyle, click?: () => void) {
  // The label comes first because its width sets the width of the node that takes the taps.
  const face = label(text, style);
  const made = node({ width: face.node.width, height: HEIGHT }, face);
  return click ? clickable(made, click) : made;
}

const link = (text: string, page: number) =>
  words(text, { ...TEXT.icon, color: 0xffd23e }, () => {
    openPrefab('userAgreement')?.select(page);
  });

/** The check box for the player's consent, with links to the documents. */
export function agreementLine(place: Place) {
  const toggle = checkBox();
  const line = row(
    { height: HEIGHT, ...place },
    toggle,
    node({ width: 16 }),
    words('我已阅读并同意', TEXT.icon, () => toggle.toggle()),
    link('《用户协议》', AGREEMENT),
    words('和', TEXT.icon),
    link('《游戏隐私政策》', PRIVACY),
  );
  return { node: line, toggle };
}

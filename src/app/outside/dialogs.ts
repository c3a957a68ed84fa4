import { openPrefab } from '~/common/ui/screens';
import { TOP_LAYER_ZORDER } from '~/config/state';
import type { Component } from '~/engine/component';
import { director } from '~/engine/director';
import type { Node } from '~/engine/node';

// Further messages that the phone app and host pages can show, by name

type Callback = (() => unknown) | null;
type LoadCallback = (node: Node, layer: Component) => void;

/** A tip with a countdown in whole seconds. */
export function showTimetips(text: string, time: number, callback?: LoadCallback) {
  const layer = openPrefab('tipsTimeLayer', director.scene, {
    order: TOP_LAYER_ZORDER,
    before: (layer) => layer.init(text, time),
  });
  if (layer) callback?.(layer.node, layer);
}

/** A message with one button, opened as a popup with its sounds. */
export function showWindow(
  tip: string,
  callBackOk?: Callback,
  callBackCancel?: Callback,
  isShowExitBtn?: boolean,
  loadCallback?: LoadCallback,
) {
  showWindow2(tip, callBackOk, callBackCancel, isShowExitBtn, false, '', '', '', loadCallback);
}

type Dialog = [
  tip: string,
  callBackOk?: Callback,
  callBackCancel?: Callback,
  isShowExitBtn?: boolean,
  isShowCancelBtn?: boolean,
  okText?: string,
  cancelText?: string,
  /** A text, or the path of a picture. */
  title?: string,
  loadCallback?: LoadCallback,
];

/** The same with all texts from the caller. */
export const showWindow2 = (...dialog: Dialog) => open(true, dialog);
/** The same without sounds. It stays open if the first button's callback returns 1000. */
export const showWindow3 = (...dialog: Dialog) => open(false, dialog);

function open(isPopup: boolean, [tip, ok, cancel, hasCross, hasCancel, okText, cancelText, title, callback]: Dialog) {
  const data = {
    contentText: tip,
    titleText: title,
    rightBtnText: okText || '确定',
    rightBtnCallBack: () => (isPopup ? void ok?.() : ok?.()),
    leftBtnText: hasCancel ? cancelText || '取消' : '',
    leftBtnCallBack: () => void cancel?.(),
    hideCloseBtn: !hasCross,
  };
  const order = TOP_LAYER_ZORDER;
  const layer = isPopup
    ? openPrefab('windowLayer', director.scene, { order, before: ({ m_window }) => m_window.init(data) })
    : openPrefab('popNormalWindow', director.scene, { order, before: (layer) => layer.init(data) });
  if (layer) callback?.(layer.node, layer);
}

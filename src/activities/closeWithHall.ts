import { HallConnection, STATUS_CLOSED, STATUS_CONNECT_FAILURE } from '~/common/net/connections';
import type { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';

/** Closes a popup that is worth nothing without the hall's answers as soon as the hall is lost. */
export const closeWithHall = (popup: PopupBaseLayer) =>
  popup.bind(HallConnection, 'socketStatus', ({ value }) => {
    if (value === STATUS_CLOSED || value === STATUS_CONNECT_FAILURE) popup.p_finish();
  });

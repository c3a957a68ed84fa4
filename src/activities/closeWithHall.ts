import { HallConnection, STATUS_CLOSED, STATUS_CONNECT_FAILURE } from '~/common/net/connections';
import type { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';

/** Closes a popup when the connection to the hall is lost, for popups that are useless without its answers. */
export const closeWithHall = (popup: PopupBaseLayer) =>
  popup.bind(HallConnection, 'socketStatus', ({ value }) => {
    if (value === STATUS_CLOSED || value === STATUS_CONNECT_FAILURE) popup.p_finish();
  });

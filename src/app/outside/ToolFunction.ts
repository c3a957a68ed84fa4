import { md5 } from 'js-md5';
import { shell } from '~/common/native/shell';
import { clock } from '~/engine/clock';
import { storage } from '~/engine/storage';

// Functions about the device, for the phone app and host pages

export const GetDeviceID = () => '0'.repeat(32);
export const getDeviceVersion = () => '1.0.0';

/** An id of this installation: from the app if it has one, otherwise made once and stored. */
export function getUUid(): string {
  const { _IMEI, _PHONE, _uuid } = shell;
  const known = _IMEI || (_PHONE && md5(_PHONE)) || _uuid || storage.get('_uuid');
  if (known) return known;
  const made = md5(String(clock.date()));
  storage.set('_uuid', made);
  return made;
}

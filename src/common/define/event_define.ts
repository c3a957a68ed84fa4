/** Events of the login on the web platform. They are sent with `fireLater` and have no payload. */
export const HallEvent = {
  AVATAR_UPLOAD_SUCCESS: 'AVATAR_UPLOAD_SUCCESS',
  AVATAR_DOWNLOAD_URL_SUCCESS: 'AVATAR_DOWNLOAD_URL_SUCCESS',
  BING_PHONE_SUCCESS: 'BING_PHONE_SUCCESS',
  FIND_ACCOUNT_PWD_SUCCESS: 'FIND_ACCOUNT_PWD_SUCCESS',
  LOGIN_SUCCESS: 'LOGIN_SUCCESS',
  LOGIN_FAIL: 'LOGIN_FAIL',
} as const;

declare module '~/engine/events' {
  interface Events extends Record<keyof typeof HallEvent, undefined> {}
}

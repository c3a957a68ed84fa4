/** Events of the platform login on the bus; they are delivered late and carry nothing. */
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

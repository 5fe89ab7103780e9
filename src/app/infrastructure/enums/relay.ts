/** The outcome that the back office reports: `statusCode`, or `StatusCode` in replies of the relay itself. */
export const RelayResponseStatusCode = {
  success: 0,
  invalidRequest: 1,
  invalidActivationCode: 2,
  accessTokenError: 3,
} as const;
export type RelayResponseStatusCode = (typeof RelayResponseStatusCode)[keyof typeof RelayResponseStatusCode];

/** Whether the relay could forward a message to the back office. */
export const DispatchCode = {
  success: 0,
  fatalException: 1,
  noSuchRequestId: 2,
  invalidUserIdFormat: 3,
  messageSpecific: 4,
} as const;
export type DispatchCode = (typeof DispatchCode)[keyof typeof DispatchCode];

export const HttpStatusCode = {
  ok: 200,
  badRequest: 400,
  unauthorised: 401,
  forbidden: 403,
  timeout: 408,
  misdirected: 421,
  serviceUnavailable: 503,
} as const;
export type HttpStatusCode = (typeof HttpStatusCode)[keyof typeof HttpStatusCode];

/** The outcome of registering this device for push notifications. */
export const RegisterPushTokenStatusCode = {
  success: 0,
  duplicatePushToken: 1,
  invalidDeviceToken: 2,
} as const;
export type RegisterPushTokenStatusCode =
  (typeof RegisterPushTokenStatusCode)[keyof typeof RegisterPushTokenStatusCode];

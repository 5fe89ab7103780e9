import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import { MarloNotificationType } from '../../src/app/infrastructure/enums/notifications.ts';
import { RegisterPushTokenStatusCode, RelayResponseStatusCode } from '../../src/app/infrastructure/enums/relay.ts';
import { practiceSettings } from '../../src/environments/practice-settings.ts';
import { flag, optional, text } from '../body.ts';
import { type Area, message } from '../message.ts';

/** Requests that the relay answers itself, with a `StatusCode` instead of `DispatchCode` and `statusCode`. */
export const devicesArea: Area = {
  [Endpoint.deviceActivation]: message(
    { userLoginName: text, activationCode: text, deviceName: text, applicationId: text },
    ({ body, office }) => {
      if (body.applicationId !== practiceSettings.brimleyWebApiId)
        return { StatusCode: RelayResponseStatusCode.invalidRequest };
      const user = office.users.find(({ loginName }) => loginName === body.userLoginName.toLowerCase());
      if (!user || activationCodeOf(user.password) !== body.activationCode)
        return { StatusCode: RelayResponseStatusCode.invalidActivationCode };
      if (user.blocked) return { StatusCode: RelayResponseStatusCode.accessTokenError };
      return {
        StatusCode: RelayResponseStatusCode.success,
        Token: office.signIn(user).token,
        UserId: user.id,
        UserLoginName: user.loginName,
        RelayChannel: office.relayChannel,
        InstanceURI: 'https://brimley.aldercote.example',
        InstanceDescription: 'Aldercote, practice data',
        CustomerName: 'Aldercote Group',
        CustomerNumber: 'ALD001',
        CustomerBlocked: false,
      };
    },
  ),
  [Endpoint.registerPushToken]: message({ PushToken: text }, ({ body, device, office }) => {
    if (device.pushToken === body.PushToken) return { StatusCode: RegisterPushTokenStatusCode.duplicatePushToken };
    for (const other of office.devices.values()) if (other.pushToken === body.PushToken) delete other.pushToken;
    device.pushToken = body.PushToken;
    return { StatusCode: RegisterPushTokenStatusCode.success };
  }),
  [Endpoint.deregisterPushToken]: message({}, ({ device }) => {
    delete device.pushToken;
    return { StatusCode: RegisterPushTokenStatusCode.success };
  }),
  [Endpoint.sendTestNotification]: message({ includeButtons: optional(flag) }, ({ body, device, office }) => {
    if (!device.pushToken) return { StatusCode: RegisterPushTokenStatusCode.invalidDeviceToken };
    const actionButtons = ['1', '2', '3'].map(id => ({ id, text: `Action ${id}` }));
    office.push.send(
      {
        title: 'Brimley',
        body: 'This is a test.',
        additionalData: { mloType: MarloNotificationType.test },
        ...(body.includeButtons && { actionButtons }),
      },
      device.pushToken,
    );
    return { StatusCode: RegisterPushTokenStatusCode.success };
  }),
};

/** The hyphens only make printed passwords easier to read; the app sends the code without them. */
export function activationCodeOf(password: string): string {
  return password.replaceAll('-', '');
}

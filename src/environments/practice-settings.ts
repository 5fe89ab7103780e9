import type { Environment } from './environment.model';

/** For the practice back office, which has the same origin as the app and accepts this id. */
export const practiceSettings: Omit<Environment, 'production'> = {
  relayAddress: '/relay/{channel}/api/',
  brimleyWebApiId: '00000000-0000-4000-8000-0000000000AA',
  tokenPassPhrasePrefix: 'for-practice-only...',
  pushApplicationId: '',
  supportEmailAddress: 'support@example.com',
  supportTelephoneNumber: '+441632960000',
};

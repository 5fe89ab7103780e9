/** Build settings, which users can't change. */
export interface Environment {
  production: boolean;
  /** The address of the relay. `{channel}` stands for the channel's number. */
  relayAddress: string;
  /** The application identifier that every activation request carries. */
  brimleyWebApiId: string;
  /** First part of the pass-phrase that protects the stored access token. */
  tokenPassPhrasePrefix: string;
  /** Empty for the practice back office, which has its own push service for browsers. */
  pushApplicationId: string;
  supportEmailAddress: string;
  supportTelephoneNumber: string;
}

/** Settings of the build; a user can change none of them. */
export interface Environment {
  production: boolean;
  /** Address under which a relay channel answers; `{channel}` stands for the channel's number. */
  relayAddress: string;
  /** The application identifier that every activation request carries. */
  brimleyWebApiId: string;
  /** First part of the pass-phrase that protects the stored access token. */
  tokenPassPhrasePrefix: string;
  /** None for the practice back office, which plays the push service in a browser. */
  pushApplicationId: string;
  supportEmailAddress: string;
  supportTelephoneNumber: string;
}

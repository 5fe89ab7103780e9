import { Service } from '@angular/core';
import type { Endpoint } from '../../infrastructure/enums/endpoint';
import type { Html } from '../../infrastructure/utils/html';
import type { HttpReply } from '../../platform/http';

export interface CallOptions {
  dataSerialiser?: string;
  /** Keeps the toast away; the failure is logged all the same. */
  suppressErrors?: boolean;
}

/** The only road to the back office. */
@Service()
export class MarloRelayService {
  /**
   * Sends one request. Resolves with the reply, whose status the caller tests. When it rejects, the user has been told
   * and the error log written; the Error's message is the text.
   */
  call(endpoint: Endpoint, payload?: object, options: CallOptions = {}): Promise<HttpReply> {
    throw new Error(`Not built yet: ${endpoint} ${typeof payload} ${options.suppressErrors}`);
  }

  /** The back office's version, or null when it can't be had; never rejects, never tells the user. */
  checkInstanceVersion(): Promise<string | null> {
    throw new Error('Not built yet');
  }

  /** Makes the back office's failure text fit for a user. */
  decipherErrorMessage(statusMessage: string | null | undefined, skipServerLabel = false): Html {
    throw new Error(`Not built yet: ${statusMessage} ${skipServerLabel}`);
  }
}

/** An HTTP answer. */
export interface Reply {
  status: number;
  body: string;
}

/** When the connection breaks: before the message is handled, halfway through its reply, or after it with no reply. */
export type Cut = 'before' | 'during' | 'after';

/** Overrides for the next message to one endpoint. Whatever a test doesn't override is handled as usual. */
export class NextReply {
  until: number | Promise<unknown> = 0;
  reply: Reply | undefined;
  cutOff: Cut | undefined;

  /** Delays handling the message by this many milliseconds, or until the promise resolves. */
  delay(until: number | Promise<unknown>): this {
    this.until = until;
    return this;
  }

  /** The back office refuses the message and changes nothing. */
  refuse(statusMessage: string, statusCode = 1): this {
    return this.answer({ DispatchCode: 0, statusCode, statusMessage });
  }

  /** The relay answers with an HTTP error, and forwards nothing. */
  fail(status: number, body = ''): this {
    this.reply = { status, body };
    return this;
  }

  /** Sends exactly this reply without handling the message. A string is sent unchanged. */
  answer(reply: object | string): this {
    this.reply = { status: 200, body: typeof reply === 'string' ? reply : JSON.stringify(reply) };
    return this;
  }

  cut(when: Cut): this {
    this.cutOff = when;
    return this;
  }
}

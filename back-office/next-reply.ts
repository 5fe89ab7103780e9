/** An HTTP answer. */
export interface Reply {
  status: number;
  body: string;
}

/** When the connection breaks: before the message is handled, halfway through its reply, or after it with no reply. */
export type Cut = 'before' | 'during' | 'after';

/** What a test plans for the next message of a kind. What it doesn't plan goes its usual way. */
export class NextReply {
  until: number | Promise<unknown> = 0;
  reply: Reply | undefined;
  cutOff: Cut | undefined;

  /** The message waits so many milliseconds, or until the promise is kept, before it is handled. */
  delay(until: number | Promise<unknown>): this {
    this.until = until;
    return this;
  }

  /** The back office says no, and does nothing. */
  refuse(statusMessage: string, statusCode = 1): this {
    return this.answer({ DispatchCode: 0, statusCode, statusMessage });
  }

  /** The relay answers with an HTTP error, and forwards nothing. */
  fail(status: number, body = ''): this {
    this.reply = { status, body };
    return this;
  }

  /** Exactly this reply, and nothing is done. A text goes out as it is. */
  answer(reply: object | string): this {
    this.reply = { status: 200, body: typeof reply === 'string' ? reply : JSON.stringify(reply) };
    return this;
  }

  cut(when: Cut): this {
    this.cutOff = when;
    return this;
  }
}

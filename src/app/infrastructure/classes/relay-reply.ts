import type { DispatchCode, RelayResponseStatusCode } from '../enums/relay';

/** What every reply of the back office holds beside its own fields. */
export interface RelayReply {
  DispatchCode?: DispatchCode | null;
  /** 0 is a success; everything else, and no status at all, is none. */
  statusCode?: RelayResponseStatusCode;
  statusMessage?: string | null;
}

const parsed = new WeakMap<object, object>();

/** The fields of a reply; none when its body is empty. A body is read once, since it can run to many megabytes. */
export function fieldsOf<T extends object = RelayReply>(reply: { readonly data: string }): Partial<T> {
  const fields = parsed.get(reply) ?? (reply.data ? (JSON.parse(reply.data) as object) : {});
  parsed.set(reply, fields);
  return fields;
}

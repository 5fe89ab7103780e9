import type { DispatchCode, RelayResponseStatusCode } from '../enums/relay';

/** What every reply of the back office holds beside its own fields. */
export interface RelayReply {
  DispatchCode?: DispatchCode | null;
  /** 0 is a success; everything else, and no status at all, is none. */
  statusCode?: RelayResponseStatusCode;
  statusMessage?: string | null;
}

/** The fields of a reply that the relay client has let through; none when its body is empty. */
export function fieldsOf<T extends object = RelayReply>({ data }: { data: string }): Partial<T> {
  return data ? (JSON.parse(data) as Partial<T>) : {};
}

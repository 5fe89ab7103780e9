import type { DispatchCode, RelayResponseStatusCode } from '../../infrastructure/enums/relay';
import { parseInSteps } from '../../infrastructure/utils/json';

/** What every reply of the back office holds beside its own fields. */
export interface RelayReply {
  DispatchCode?: DispatchCode | null;
  /** 0 is a success; everything else, and no status at all, is none. */
  statusCode?: RelayResponseStatusCode;
  statusMessage?: string | null;
}

/** What the relay sent, and its fields once they have been read: a body can run to many megabytes. */
interface Body {
  readonly data: string;
  fields?: object;
}

/** The fields of a reply; none when its body is empty. */
export function fieldsOf<T extends object = RelayReply>({ data, fields }: Body): Partial<T> {
  return fields ?? (data ? (JSON.parse(data) as Partial<T>) : {});
}

/** Reads them without holding up the screen. */
export async function readFields(reply: Body): Promise<void> {
  if (!reply.fields && reply.data) reply.fields = await parseInSteps(reply.data);
  const fields = reply.fields as Record<string, unknown> | undefined;
  for (const name of ['DispatchCode', 'statusCode', 'StatusCode'])
    if (typeof fields?.[name] === 'string') fields[name] = Number(fields[name] || NaN);
}

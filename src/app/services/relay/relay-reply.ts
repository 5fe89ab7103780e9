import type { DispatchCode, RelayResponseStatusCode } from '../../infrastructure/enums/relay';
import { parseInSteps } from '../../infrastructure/utils/json';

/** The common fields of all replies from the back office. */
export interface RelayReply {
  DispatchCode?: DispatchCode | null;
  /** 0 means success. Any other value, or none, means failure. */
  statusCode?: RelayResponseStatusCode;
  statusMessage?: string | null;
}

/** The text of a reply, and its fields once parsed. It can be many megabytes long, so parse it only once. */
interface Body {
  readonly data: string;
  fields?: object;
}

/** The fields of a reply; none when its body is empty. */
export function fieldsOf<T extends object = RelayReply>({ data, fields }: Body): Partial<T> {
  return fields ?? (data ? (JSON.parse(data) as Partial<T>) : {});
}

/** Parses the fields without blocking the UI. */
export async function readFields(reply: Body): Promise<void> {
  if (!reply.fields && reply.data) reply.fields = await parseInSteps(reply.data);
  const fields = reply.fields as Record<string, unknown> | undefined;
  for (const name of ['DispatchCode', 'statusCode', 'StatusCode'])
    if (typeof fields?.[name] === 'string') fields[name] = Number(fields[name] || NaN);
}

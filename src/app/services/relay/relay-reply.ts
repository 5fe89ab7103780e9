import type { DispatchCode, RelayResponseStatusCode } from '../../infrastructure/enums/relay';
import { parseInSteps } from '../../infrastructure/utils/json';

/** The common fields of all replies from the back office. */
export interface RelayReply {
  DispatchCode?: DispatchCode | null;
  /** 0 means success. Any other value, or none, means failure. */
  statusCode?: RelayResponseStatusCode;
  statusMessage?: string | null;
}

/** A list inside the entries of another list. */
export interface NestedList {
  readonly member: string;
  /** The back office may leave the list out, or send null, if there is nothing to list. */
  readonly mayBeMissing?: boolean;
  readonly nested?: readonly NestedList[];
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

/**
 * Reads a list in a reply. Returns undefined unless it and its nested lists contain only objects, so that the code that
 * works with the entries need not check them again.
 */
export function readEntries<Entry>(list: unknown, nested: readonly NestedList[] = []): readonly Entry[] | undefined {
  const isReadable = (entry: unknown) =>
    isObject(entry) &&
    nested.every(({ member, mayBeMissing, nested }) => {
      const value = (entry as Record<string, unknown>)[member];
      return !!readEntries(value ?? (mayBeMissing ? [] : undefined), nested);
    });
  return Array.isArray(list) && list.every(isReadable) ? (list as Entry[]) : undefined;
}

export function isObject(value: unknown): value is object {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** Parses the fields without blocking the UI. */
export async function readFields(reply: Body): Promise<void> {
  if (!reply.fields && reply.data) reply.fields = await parseInSteps(reply.data);
  const fields = reply.fields as Record<string, unknown> | undefined;
  for (const name of ['DispatchCode', 'statusCode', 'StatusCode'])
    if (typeof fields?.[name] === 'string') fields[name] = Number(fields[name] || NaN);
}

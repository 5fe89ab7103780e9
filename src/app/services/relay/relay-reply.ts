import type { DispatchCode, RelayResponseStatusCode } from '../../infrastructure/enums/relay';
import { parseInSteps } from '../../infrastructure/utils/json';
import type { HttpReply } from '../../platform/http';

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

/** The fields of a reply; none if its body is not a JSON object. Parses megabytes without blocking the UI. */
export async function readReply({ data }: HttpReply): Promise<RelayReply> {
  const reply: unknown = typeof data === 'string' ? await parseInSteps(data || '{}') : data;
  if (!isObject(reply)) return {};
  const fields = reply as Record<string, unknown>;
  for (const name of ['DispatchCode', 'statusCode', 'StatusCode'])
    if (typeof fields[name] === 'string') fields[name] = Number(fields[name] || NaN);
  return fields;
}

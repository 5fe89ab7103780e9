/**
 * Validators for message bodies. Each message declares its fields once: they give the body its type, and the server
 * checks every request against them. A violation is a bug in the app.
 */
export type Kind<T> = ((value: unknown, name: string) => string[]) & {
  readonly value?: T;
  readonly mayBeMissing?: true;
};

export type Fields = Record<string, Kind<unknown>>;

type ValueOf<K> = K extends { readonly value?: infer T } ? T : never;
type MissingKeys<F extends Fields> = { [K in keyof F]: F[K] extends { mayBeMissing: true } ? K : never }[keyof F];
export type BodyOf<F extends Fields> = { [K in Exclude<keyof F, MissingKeys<F>>]: ValueOf<F[K]> } & {
  [K in MissingKeys<F>]?: ValueOf<F[K]>;
};

const kind =
  <T>(description: string, fits: (value: unknown) => boolean): Kind<T> =>
  (value, name) =>
    fits(value) ? [] : [`${name} is ${value === null ? 'null' : typeof value}, not ${description}`];

export const text = kind<string>('a text', value => typeof value === 'string');
export const number = kind<number>('a number', value => typeof value === 'number');
export const flag = kind<boolean>('true or false', value => typeof value === 'boolean');

export const day = kind<string>('a day', value => typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value));
/** A date and time, in any time zone. */
export const moment = kind<string>(
  'a moment',
  value => typeof value === 'string' && /^\d{4}-\d\d-\d\dT\d\d:\d\d/.test(value),
);
/** "HH:mm", or an empty string. */
export const time = kind<string>(
  'a time of day',
  value => typeof value === 'string' && /^(([01]\d|2[0-3]):[0-5]\d)?$/.test(value),
);
export const money = kind<string>(
  'an amount with two decimals',
  value => typeof value === 'string' && /^-?\d+\.\d\d$/.test(value),
);
/** A price may have fractions of a penny. */
export const price = kind<string>(
  'a price with two or more decimals',
  value => typeof value === 'string' && /^-?\d+\.\d{2,}$/.test(value),
);

export const base64 = kind<string>('Base64', value => typeof value === 'string' && /^[\w+/]+={0,2}$/.test(value));

export function exactly<const T>(wanted: T): Kind<T> {
  return kind(JSON.stringify(wanted), value => value === wanted);
}

export function oneOf<T>(codes: Record<string, T>): Kind<T> {
  return kind(`one of ${Object.values(codes).join(', ')}`, value => Object.values(codes).includes(value as T));
}

export function either<A, B>(one: Kind<A>, other: Kind<B>): Kind<A | B> {
  return (value, name) => (one(value, name).length ? other(value, name) : []);
}

export function orNull<T>(known: Kind<T>): Kind<T | null> {
  return (value, name) => (value === null ? [] : known(value, name));
}

export function optional<T>(known: Kind<T>): Kind<T> & { mayBeMissing: true } {
  return Object.assign((value: unknown, name: string) => known(value, name), { mayBeMissing: true as const });
}

export function listOf<F extends Fields>(fields: F): Kind<BodyOf<F>[]> {
  return (value, name) =>
    Array.isArray(value)
      ? value.flatMap((item: unknown, i) => objectOf(fields)(item, `${name}[${i}]`))
      : [`${name} is no list`];
}

export function objectOf<F extends Fields>(fields: F): Kind<BodyOf<F>> {
  return (value, name) => faultsOf(value, fields, `${name}.`);
}

/** Lists missing fields, unexpected fields and invalid values. */
export function faultsOf(body: unknown, fields: Fields, path = ''): string[] {
  if (typeof body !== 'object' || body === null || Array.isArray(body)) return [`${path || 'the body'} is no object`];
  const given = body as Record<string, unknown>;
  return [
    ...Object.keys(given)
      .filter(name => !Object.hasOwn(fields, name))
      .map(name => `${path}${name} is unexpected`),
    ...Object.entries(fields).flatMap(([name, known]) => {
      if (name in given) return known(given[name], path + name);
      return known.mayBeMissing ? [] : [`${path}${name} is missing`];
    }),
  ];
}

import type { PickListItem, PickListValue } from '../../services/reference/pick-list-item';

type Value = PickListValue | null | undefined;

/** Values come as numbers or as texts: 12 and "12" are the same choice. */
export function isSameValue(a: Value, b: Value): boolean {
  if (a == null || b == null) return a == null && b == null;
  return typeof a === typeof b ? a === b : Number(a) === Number(b);
}

/** An option with its texts in lower case, for sorting and searching. */
export interface IndexedOption {
  option: PickListItem;
  description: string;
  detail: string;
}

/** Options with an order of their own come first, in that order; the others follow by description. */
export function sortOptions(options: readonly PickListItem[]): IndexedOption[] {
  const indexed = options.map(option => ({
    option,
    description: (option.description ?? '').toLocaleLowerCase(),
    detail: (option.detail ?? '').toLocaleLowerCase(),
  }));
  const ordered = indexed.filter(({ option }) => option.order != null);
  const others = indexed.filter(({ option }) => option.order == null);
  return [
    ...ordered.sort((a, b) => Number(a.option.order) - Number(b.option.order)),
    ...others.sort((a, b) => (a.description < b.description ? -1 : a.description > b.description ? 1 : 0)),
  ];
}

/** Finds options by description or detail, ignoring case. */
export function findOptions(options: readonly IndexedOption[], searchTerm: string): readonly IndexedOption[] {
  if (!searchTerm.trim()) return options;
  const term = searchTerm.toLocaleLowerCase();
  return options.filter(
    ({ description, detail }) => description && (description.includes(term) || detail.includes(term)),
  );
}

/** A text split at the first match of the search term. */
type MarkedText = readonly [before: string, match: string, after: string];

export function markMatch(text = '', searchTerm: string): MarkedText {
  const start = text.toLocaleLowerCase().indexOf(searchTerm.toLocaleLowerCase());
  if (start < 0) return [text, '', ''];
  const end = start + searchTerm.length;
  return [text.slice(0, start), text.slice(start, end), text.slice(end)];
}

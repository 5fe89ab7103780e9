import type { Delivery } from '../../deliveries/delivery/delivery';

/** Records that match the search text, then those with a matching line. Dates match in their stored format. */
export function findOnHire(records: readonly Delivery[], searchString: string): readonly Delivery[] {
  const text = searchString.toLowerCase();
  if (!text) return records;
  const matches = (values: readonly (string | null)[]) => values.some(value => value?.toLowerCase().includes(text));
  const found = records.filter(record =>
    matches([
      record.poNumber,
      record.deliveryDate,
      record.internalRef,
      record.supplierName,
      record.supplierRef,
      record.deliveryNumber,
    ]),
  );
  const known = new Set(found);
  const foundByLine = records.filter(
    record =>
      !known.has(record) &&
      record.details.some(line =>
        matches([
          line.itemHireStartDate,
          line.itemHireStartReference,
          line.description,
          line.contractNumber,
          line.itemRef,
        ]),
      ),
  );
  return [...found, ...foundByLine];
}

/** Creates a record with some fields set: `a(PurchaseOrderLine, { quantity: 2 })`. */
export function a<T extends object>(Record: new () => T, fields: Partial<T> = {}): T {
  return Object.assign(new Record(), fields);
}

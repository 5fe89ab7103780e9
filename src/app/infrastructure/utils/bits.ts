/** The bits of a mask that are set in a value: 0 for none of them, the mask itself for all. */
export function testBit(bitToTest: number, value: number): number {
  return bitToTest & value;
}

import { a } from '../../../../testing/records';
import { Company } from '../../../services/account/company';
import { PurchaseOrderLine } from './purchase-order';
import { findFieldProblems, findProblem, getQtyClass, getTotalClass } from './purchase-order-line-checks';

const aLine = (change: Partial<PurchaseOrderLine> = {}) =>
  Object.assign(new PurchaseOrderLine(), { quantity: 1, price: 1 }, change);
const strict = a(Company, { warnIfExceedEstimatedPrice: true, warnIfExceedEstimatedQuantity: true });
const lenient = { ...strict, actualCostsMayExceedEstimate: true, actualQuantityMayExceedEstimate: true };
const [dear, much] = [{ _costExceedsEstimate: true }, { _qtyExceedsEstimate: true }];

it.each([
  ['no quantity and no price', aLine({ quantity: 0, price: 0 }), strict, 'Quantity is required'],
  ['no price', aLine({ price: 0 }), strict, 'Unit Price is required'],
  ['a negative total', aLine({ ...dear, netTotal: -0.01 }), strict, 'Discount cannot be more than 100 %'],
  [
    'cost and quantity over a binding estimate',
    aLine({ ...dear, ...much }),
    strict,
    'the cost exceeds the original estimate.',
  ],
  ['a quantity over a binding estimate', aLine(much), strict, 'the ordered quantity exceeds the original estimate.'],
  [
    'cost and quantity over an estimate that may be exceeded',
    aLine({ ...dear, ...much }),
    lenient,
    'Both Price and Quantity',
  ],
  ['a cost over an estimate that may be exceeded', aLine(dear), lenient, 'Price exceeds'],
  ['a quantity over an estimate that may be exceeded', aLine(much), lenient, 'Quantity exceeds'],
  ['cost and quantity over the estimate, without warnings', aLine({ ...dear, ...much }), new Company(), undefined],
  ['nothing wrong', aLine(), strict, undefined],
])('finds the first problem of a finished line with %s', (_, line, company, text) => {
  const problem = findProblem(line, company, true);
  expect(problem?.text ?? '').toContain(text ?? '');
  expect(problem?.isError).toBe(text && company === strict);
  if (line.quantity && line.price && line.netTotal >= 0) expect(findProblem(line, company, false)).toBeUndefined();
});

it.each([
  [{ quantity: 0, price: 0, unitOfMeasure: '' }, ['Item Reference', 'Unit of Measure', 'Quantity']],
  [{ itemReference: 'SAND', quantity: -1, price: 0, dueDate: '' }, ['Quantity', 'Due Date', 'Vat Rate', 'Unit Price']],
  [{ itemReference: 'SAND', vatCode: 0 }, []],
])('lists the missing fields of %o', (change, fields) => {
  const line = aLine({ unitOfMeasure: 'BAG', dueDate: '2026-03-30', ...change });
  expect(findFieldProblems(line).map(({ field }) => field)).toEqual(fields);
});

it('shows values over the estimate as errors if forbidden, or else as warnings if the company wants them', () => {
  const colours = (line: PurchaseOrderLine, company: Company) =>
    [true, false].flatMap(checksEstimates => [
      getQtyClass(line, company, checksEstimates),
      getTotalClass(line, company, checksEstimates),
    ]);
  expect(colours(aLine({ ...dear, ...much }), strict)).toEqual(['danger', 'danger', 'danger', 'danger']);
  expect(colours(aLine({ ...dear, ...much }), lenient)).toEqual(['warning', 'warning', '', '']);
  expect(colours(aLine({ ...dear, ...much }), new Company())).toEqual(['', '', '', '']);
  expect(colours(aLine({ quantity: 0 }), new Company())).toEqual(['danger', '', 'danger', '']);
});

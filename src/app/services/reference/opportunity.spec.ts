import { a } from '../../../testing/records';
import { Opportunity, opportunityTable } from './opportunity';

it.each([
  [[], '(none)'],
  [['', '  '], '(none)'],
  [['12 Mill Lane', '', ' ', 'Unit 3, Rear Yard', 'LS1 4AB'], '12 Mill Lane\nUnit 3\nRear Yard\nLS1 4AB'],
])('shows the lines %j of an address as %j', (lines, shown) => {
  const of = (name: string) => Object.fromEntries(lines.map((line, i) => [`${name}${i + 1}`, line]));
  expect(a(Opportunity, of('address')).addressWithLineBreaks).toBe(shown);
  expect(a(Opportunity, of('clientAddress')).clientAddressWithLineBreaks).toBe(shown);
});

it("reads the back office's codes for yes and no, placeholder dates and empty texts", () => {
  const entry = { complete: '1', exclude: 2, returnDone: 0, closeDone: true, returnDate: '1899-12-30' };
  const dates = { decisionDate: '1900-01-01', estimatedCloseDate: '1900-01-02', startDate: null, taskItemNumber: '' };
  const figures = { estimatedRevenue: '1234.56', estimatedCosts: 0 };
  const given = { ...entry, ...dates, ...figures } as unknown as Opportunity;
  expect(opportunityTable.write(Opportunity.fromServerResponse(given))).toMatchObject({
    ...{ complete: 1, exclude: 2, returnDone: 2, decisionDone: 2, closeDone: 1, useClientRef: 2 },
    ...{ returnDate: null, decisionDate: null, estimatedCloseDate: '1900-01-02', startDate: null, taskDocId: null },
    ...{ estimatedRevenue: 1234.56, estimatedCosts: 0, estimatedMargin: 0 },
  });
});

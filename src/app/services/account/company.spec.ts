import { Company, type CompanyEntry } from './company';

const entry: CompanyEntry & Partial<Company> = {
  id: 7,
  companyName: 'Aldercote Joinery Ltd',
  contractsRefreshed: '2026-05-01T08:00:00.000Z',
  companyParameters: {
    useMinorWorks: true,
    purchaseOrderAuthLimit: 750.5,
    mobileTimeSheetsCanAmendRate: 2,
    mobileWarnings: 1,
    budgetExcess: 250,
    showTaskAddress: true,
    lineTypes: [{ lineRef: 'M', lineDescription: 'Materials', systemLineType: 'M', lineMode: 0 }],
  },
};

it('reads an entry of the company list, except its line types and when lists were downloaded', () => {
  expect(Company.fromServerResponse(entry)).toMatchObject({
    id: 7,
    name: 'Aldercote Joinery Ltd',
    contractsRefreshed: null,
    orderListRefreshed: '',
    useMinorWorks: true,
    internalRefRequired: false,
    purchaseOrderAuthLimit: 750.5,
    timeSheetsCanAmendRate: 2,
    showBudgetWarnings: 1,
    budgetExcess: 250,
    showAddressOnTasks: true,
    lineTypes: [],
  });
});

it('reads an entry without parameters', () => {
  const { name, showBudgetWarnings, scanningAccess, rcvStartDate } = Company.fromServerResponse({
    id: 1,
    companyName: 'New Ltd',
  });
  expect({ name, showBudgetWarnings, scanningAccess, rcvStartDate }).toEqual({
    name: 'New Ltd',
    showBudgetWarnings: 0,
    scanningAccess: 0,
    rcvStartDate: '',
  });
});

it("updates a company from the back office, and keeps the device's own settings", () => {
  const kept = {
    uuid: 'a',
    id: 6,
    defaultContractId: 'c',
    budgetExcess: 50,
    contractsRefreshed: '2026-06-01T08:00:00.000Z',
    quotesRefreshed: '2026-06-02T08:00:00.000Z',
  };
  const stored = Object.assign(new Company(), kept, { name: 'Old name', checkRCVCode: true });
  const renewed = Company.setServerReturnedValues(stored, entry);
  expect(renewed).toMatchObject({ ...kept, name: entry.companyName, checkRCVCode: false, useMinorWorks: true });
  expect(renewed.lineTypes).toHaveLength(1);
  expect(Company.setServerReturnedValues(renewed, { ...entry, companyParameters: null }).lineTypes).toHaveLength(1);
});

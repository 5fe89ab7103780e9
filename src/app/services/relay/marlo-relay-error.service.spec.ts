import { TestBed } from '@angular/core/testing';
import { openAppDatabase } from '../../../testing/app-database';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { Endpoint } from '../../infrastructure/enums/endpoint';
import { Company } from '../account/company';
import { MarloCompanyService } from '../account/marlo-company.service';
import { MarloRelayErrorService } from './marlo-relay-error.service';

it('lists the failures of each company separately, newest first', async () => {
  TestBed.configureTestingModule({ providers: [provideMemoryDatabase()] });
  const companies = TestBed.inject(MarloCompanyService);
  const errors = TestBed.inject(MarloRelayErrorService);
  const database = await openAppDatabase();
  const messages = async () => (await errors.getAll()).map(({ message }) => message);

  await errors.logWithUrl('nobody', 'url', Endpoint.getCompanies);
  await expect(errors.getAll()).rejects.toThrow();

  const [a, b] = [new Company(), new Company()];
  companies.setCurrentCompany(a);
  await database.executeSQL('INSERT INTO RelayError (uuid, companyUuid) VALUES (?, ?)', ['old', a.uuid]);
  await errors.logWithUrl('401 - Invalid token.<br />Try again.', 'url', Endpoint.getCompanies);
  expect(await errors.getAll()).toMatchObject([
    { requestType: 2, url: 'url', message: '401   Invalid token. br  Try again.' },
    { uuid: 'old', message: '', dateRecorded: '(unknown)' },
  ]);

  companies.setCurrentCompany(b);
  await errors.logWithUrl('first', 'url', Endpoint.whoAmI);
  await errors.logWithUrl('second', 'url', Endpoint.whoAmI);
  await errors.deleteOne((await errors.getAll())[0]!.uuid);
  expect(await messages()).toHaveLength(1);

  companies.setCurrentCompany(a);
  await errors.deleteAll();
  expect(await messages()).toEqual([]);
  companies.setCurrentCompany(b);
  expect(await messages()).toHaveLength(1);
});

import { TestBed } from '@angular/core/testing';
import { a } from '../../../../testing/records';
import { provideMemoryDatabase } from '../../../../testing/memory-database';
import { provideToasts } from '../../../../testing/toasts';
import { ReportedError } from '../../../infrastructure/utils/errors';
import { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloLoaderService } from '../../../services/overlays/marlo-loader.service';
import { MarloModalService } from '../../../services/overlays/marlo-modal.service';
import { Opportunity } from '../../../services/reference/opportunity';
import { MarloOpportunitiesDataService } from './marlo-opportunities-data.service';
import { MarloOpportunitiesService } from './marlo-opportunities.service';
import { OpportunityUpdates } from './opportunity-updates';

it.each<[string, (service: MarloOpportunitiesService) => Promise<void>]>([
  ['a new', service => service.openEditor(a(Opportunity))],
  ['a changed', service => service.openEditor(a(Opportunity, { id: 5 }))],
  ['a deleted', service => service.deleteTapped(a(Opportunity, { id: 5 }))],
])('downloads the list again even if %s opportunity cannot be stored on the device', async (_, change) => {
  const fail = () => Promise.reject(new ReportedError('disk full'));
  const data = { kind: 'saved', opportunity: a(Opportunity, { id: 5 }) };
  const modal = { present: vi.fn(), onDidDismiss: vi.fn(), onWillDismiss: () => Promise.resolve({ data }) };
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      provideToasts({ success: vi.fn() }),
      { provide: MarloLoaderService, useValue: { during: (_: string, work: () => unknown) => work() } },
      { provide: MarloModalService, useValue: { create: () => Promise.resolve(modal) } },
      { provide: MarloOpportunitiesDataService, useValue: { addOne: fail, saveOne: fail, deleteOne: fail } },
    ],
  });
  TestBed.inject(MarloCompanyService).setCurrentCompany(a(Company));
  vi.spyOn(TestBed.inject(OpportunityUpdates), 'perform').mockResolvedValue(data.opportunity);
  const service = TestBed.inject(MarloOpportunitiesService);
  const refresh = vi.fn();
  service.refreshNeeded.subscribe(refresh);
  await change(service);
  expect(refresh).toHaveBeenCalledOnce();
});

import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { IonContent } from '@ionic/angular';
import { Subject } from 'rxjs';
import { a } from '../../../testing/records';
import { provideMemoryDatabase } from '../../../testing/memory-database';
import { MarloListComponent } from '../../components/mlo-list/mlo-list.component';
import { MarloAppService } from '../../services/app/marlo-app.service';
import { Opportunity } from '../../services/reference/opportunity';
import { OpportunityListPage } from './opportunity-list.page';
import { MarloOpportunitiesDataService } from './opportunity/marlo-opportunities-data.service';
import { MarloOpportunitiesService } from './opportunity/marlo-opportunities.service';

it.each(['before', 'after'])('opens the opportunity of a notification once if it arrives %s the list', async when => {
  const opportunityTapped = vi.fn();
  const { promise, resolve } = Promise.withResolvers<Opportunity[]>();
  TestBed.configureTestingModule({
    providers: [
      provideMemoryDatabase(),
      { provide: MarloOpportunitiesDataService, useValue: { getListFromServer: () => promise, getStages: () => [] } },
      {
        provide: MarloOpportunitiesService,
        useValue: { opportunityTapped, refreshNeeded: new Subject(), activeOpportunityId: signal(0) },
      },
    ],
  });
  const template = '<ion-content><mlo-list [rows]="[]" empty="" /></ion-content>';
  TestBed.overrideComponent(OpportunityListPage, { set: { template, imports: [IonContent, MarloListComponent] } });
  const { opportunityIdFromNotification: notified } = TestBed.inject(MarloAppService);
  notified.set(6); // from an earlier notification: the user left the page before the list had loaded
  const page = TestBed.createComponent(OpportunityListPage);
  page.componentInstance.ionViewWillEnter();
  if (when === 'before') notified.set(7);
  await page.whenStable();
  expect(opportunityTapped).not.toHaveBeenCalled();

  const opportunity = a(Opportunity, { id: 7 });
  resolve([a(Opportunity, { id: 6 }), opportunity]);
  await new Promise(resolve => setTimeout(resolve));
  await page.whenStable();
  if (when === 'after') notified.set(7);
  await page.whenStable();
  expect(opportunityTapped).toHaveBeenCalledExactlyOnceWith(opportunity);
  expect(notified()).toBeNull();
});

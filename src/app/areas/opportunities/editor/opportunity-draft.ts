import { inject, Service, signal, untracked, type WritableSignal } from '@angular/core';
import { produce } from 'immer';
import { MarloAnimationService } from '../../../components/marlo-animation.service';
import { formatDocumentNumber } from '../../../infrastructure/utils/back-office-texts';
import { localDay } from '../../../infrastructure/utils/dates';
import { field } from '../../../infrastructure/utils/field';
import { MarloCustomerService } from '../../../services/reference/marlo-customer.service';
import { MarloSiteService } from '../../../services/reference/marlo-site.service';
import { Opportunity } from '../../../services/reference/opportunity';
import { addressOf, clientDetailsOf, marginOf, revenueOf } from '../opportunity/opportunity-rules';
import { OpportunityChoices } from './opportunity-choices';

type DayName = 'returnDate' | 'decisionDate' | 'estimatedCloseDate' | 'startDate' | 'endDate';

/** The opportunity in the editor. Changing a field also fills in those that depend on it, which then flash. */
@Service({ autoProvided: false })
export class OpportunityDraft {
  private readonly animations = inject(MarloAnimationService);
  private readonly choices = inject(OpportunityChoices);
  private readonly customers = inject(MarloCustomerService);
  private readonly sites = inject(MarloSiteService);

  private readonly current = signal(new Opportunity());
  readonly opportunity = this.current.asReadonly();

  async begin(opportunity: Opportunity): Promise<void> {
    this.current.set(opportunity);
    await this.choices.load(opportunity.clientRef);
  }

  readonly edit = (change: (draft: Opportunity) => void): void => {
    this.current.update(opportunity => produce(opportunity, change));
  };

  field<K extends keyof Opportunity>(name: K): WritableSignal<Opportunity[K]> {
    return field(this.opportunity, this.edit, name);
  }

  /** Picking the same day again changes nothing, although the calendar writes it differently. */
  day(name: DayName): WritableSignal<string | null> {
    const day = this.field(name);
    const set = day.set.bind(day);
    day.set = picked => {
      if (localDay(picked) !== localDay(untracked(day))) set(picked);
    };
    return day;
  }

  opNumberChanged(number: string): void {
    this.fill({ oppNumber: number && formatDocumentNumber(number) }, 'oppNumber');
  }

  updateRevenue(): void {
    const estimatedRevenue = revenueOf(this.opportunity());
    if (estimatedRevenue !== (this.opportunity().estimatedRevenue ?? 0)) this.fill({ estimatedRevenue }, 'revenue');
  }

  updateMargin(): void {
    const estimatedMargin = marginOf(this.opportunity());
    if (estimatedMargin !== this.opportunity().estimatedMargin) this.fill({ estimatedMargin }, 'margin');
  }

  completeChanged(complete: boolean): void {
    this.edit(draft => Object.assign(draft, { complete }, !complete && { completionReasonRef: '' }));
  }

  async autoSiteChanged(siteRef: string): Promise<void> {
    this.choices.autoSiteRef.set(siteRef);
    const site = await this.sites.getOneByReference(siteRef, this.opportunity().clientRef);
    if (site && this.choices.autoSiteRef() === siteRef) this.fill(addressOf(site), 'siteAddress');
  }

  async autoClientChanged(useClientRef: boolean): Promise<void> {
    this.edit(draft => void (draft.useClientRef = useClientRef));
    if (!useClientRef && this.opportunity().clientRef) await this.customerChanged('');
  }

  async customerChanged(clientRef: string): Promise<void> {
    this.edit(draft => void (draft.clientRef = clientRef));
    this.choices.autoSiteRef.set(null);
    const customer = clientRef ? await this.customers.getOneByAccountReference(clientRef) : null;
    if (this.opportunity().clientRef !== clientRef) return;
    if (customer)
      this.fill(clientDetailsOf(customer), 'clientName', 'clientAddress', 'clientTelephone', 'clientContact');
    await this.choices.offerSitesOf(clientRef);
  }

  private fill(values: Partial<Opportunity>, ...flashing: string[]): void {
    this.edit(draft => Object.assign(draft, values));
    this.animations.flashFields(flashing);
  }
}

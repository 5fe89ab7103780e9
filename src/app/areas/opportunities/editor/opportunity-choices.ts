import { inject, Service, signal } from '@angular/core';
import { FieldOptions } from '../../../components/mlo-select/field-options';
import { MarloCustomersPickListService } from '../../../services/reference/marlo-customers-pick-list.service';
import { MarloEmployeesPickListService } from '../../../services/reference/marlo-employees-pick-list.service';
import { MarloSitesPickListService } from '../../../services/reference/marlo-sites-pick-list.service';
import { PickListItem } from '../../../services/reference/pick-list-item';
import { MarloOpportunitiesDataService } from '../opportunity/marlo-opportunities-data.service';

type Options = readonly PickListItem[];

/** Options of the editor's select fields. */
@Service({ autoProvided: false })
export class OpportunityChoices {
  private readonly customerList = inject(MarloCustomersPickListService);
  private readonly employeeList = inject(MarloEmployeesPickListService);
  private readonly siteList = inject(MarloSitesPickListService);
  private readonly store = inject(MarloOpportunitiesDataService);

  private clientRef = '';

  readonly clients = new FieldOptions(skipServerCall => this.customerList.refreshPickList(skipServerCall, true));
  readonly employees = new FieldOptions(skipServerCall => this.employeeList.refreshPickList(skipServerCall, true));
  readonly sites = new FieldOptions(skipServerCall => {
    this.autoSiteRef.set(null);
    return this.siteList.refreshPickList(skipServerCall, this.clientRef);
  });
  /** The site that the address was last filled in from. */
  readonly autoSiteRef = signal<string | null>(null);
  readonly stages = signal<Options | undefined>(undefined);
  readonly statuses = signal<Options | undefined>(undefined);
  readonly completionReasons = signal<Options | undefined>(undefined);
  readonly methods = signal<Options | undefined>(undefined);

  async load(clientRef: string): Promise<void> {
    await Promise.all([
      this.store.getStages().then(stages => this.stages.set(optionsOf(stages))),
      this.store.getStatuses().then(statuses => this.statuses.set(optionsOf(statuses))),
      this.store.getReasons().then(reasons => this.completionReasons.set(optionsOf(reasons))),
      this.store.getMethods().then(methods => {
        this.methods.set(methods.map(({ description }, i) => inPlace(i, description, description)));
      }),
      this.clients.load(),
      this.employees.load(),
      this.offerSitesOf(clientRef),
    ]);
  }

  async offerSitesOf(clientRef: string): Promise<void> {
    this.clientRef = clientRef;
    if (clientRef) await this.sites.load();
  }
}

function optionsOf(records: readonly { ref: string; description: string }[]): Options {
  return records.map(({ ref, description }, i) => inPlace(i, ref, `${ref} - ${description}`));
}

/** Keeps the back office's order instead of sorting by description. */
function inPlace(place: number, value: string, description: string): PickListItem {
  return new PickListItem(value, description, undefined, undefined, place);
}

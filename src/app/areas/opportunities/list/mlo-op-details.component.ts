import { CurrencyPipe } from '@angular/common';
import { booleanAttribute, Component, computed, inject, input, signal } from '@angular/core';
import { IonItem, IonItemOption, IonItemOptions, IonItemSliding, IonLabel } from '@ionic/angular';
import { MarloFactsComponent } from '../../../components/mlo-facts/mlo-facts.component';
import { MarloIconComponent } from '../../../components/mlo-icon/mlo-icon.component';
import { formatDate } from '../../../infrastructure/utils/dates';
import { MarloAppService } from '../../../services/app/marlo-app.service';
import type { Opportunity } from '../../../services/reference/opportunity';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { MarloOpportunitiesService } from '../opportunity/marlo-opportunities.service';

/** One opportunity in a list, with its swipe actions. */
@Component({
  selector: 'mlo-op-details',
  imports: [
    CurrencyPipe,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    MarloFactsComponent,
    MarloIconComponent,
  ],
  templateUrl: './mlo-op-details.component.html',
  styleUrl: './mlo-op-details.component.css',
  host: { '[class.active]': 'isActive()', '[class.nested]': 'nested()', '[class.copy]': 'isCopy()' },
})
export class MarloOpportunityDetailsComponent {
  private readonly settings = inject(MarloAppService).appSettings;
  protected readonly opportunities = inject(MarloOpportunitiesService);
  protected readonly identities = inject(MarloIdentityService);

  readonly opportunity = input.required<Opportunity>();
  /** Shown below its pipeline stage. Revenue that doesn't count towards the stage's total is then 0. */
  readonly nested = input(false, { transform: booleanAttribute });

  /** The swipe options are only rendered once the row is touched or focused, since few rows are ever swiped. */
  protected readonly isTouched = signal(false);

  protected readonly isCopy = computed(() => !!this.opportunity().dupParentJobNumber);
  protected readonly isActive = computed(() => {
    const { id } = this.opportunity();
    return !!id && id === this.opportunities.activeOpportunityId();
  });
  protected readonly revenue = computed(() => {
    const { exclude, estimatedRevenue } = this.opportunity();
    return this.nested() && exclude ? 0 : estimatedRevenue;
  });

  protected day(date: string | null): string {
    return formatDate(date, this.settings().dateDisplayFormat) || '(none)';
  }

  protected async after(row: IonItemSliding, act: () => Promise<unknown>): Promise<void> {
    await row.close();
    await act();
  }
}

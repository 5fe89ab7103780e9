import { inject, Service } from '@angular/core';
import { Endpoint } from '../../../infrastructure/enums/endpoint';
import { withChanges } from '../../../infrastructure/utils/changes';
import type { Company } from '../../../services/account/company';
import { DocumentNumbers, type NumberSeries } from '../../../services/document/document-numbers';
import type { Opportunity } from '../../../services/reference/opportunity';

const series: NumberSeries = {
  name: 'Opportunity',
  next: { endpoint: Endpoint.getNextOpportunityNumber, member: 'nextNumber' },
  release: { endpoint: Endpoint.releaseOpportunityNumber, member: 'opNumber', shortName: 'Opportunity' },
  completed: 'Changes Discarded',
};

/**
 * Whether a new opportunity gets its number before it is edited, and not only when it is saved. It does if the back
 * office generates numbers and users may amend them.
 */
export function reservesNumberFirst({ generateOpportunityNumbers, amendOpportunityNumbers }: Company): boolean {
  return generateOpportunityNumbers && amendOpportunityNumbers;
}

/** Reserves and releases opportunity numbers in the back office. */
@Service()
export class OpportunityNumbers {
  private readonly numbers = inject(DocumentNumbers);

  /**
   * Gives a new opportunity a number if it needs one at once. Returns null if that fails; the error has already been
   * shown. If the back office has no number to give, the opportunity gets one when it is saved.
   */
  async begin(opportunity: Opportunity, company: Company): Promise<Opportunity | null> {
    if (!reservesNumberFirst(company)) return opportunity;
    const oppNumber = await this.numbers.reserve(series, company, { isOptional: true });
    return oppNumber === null ? null : withChanges(opportunity, { oppNumber });
  }

  /** Returns null if that fails; the error has already been shown. */
  reserve(company: Company): Promise<string | null> {
    return this.numbers.reserve(series, company);
  }

  /** Shows the result. Rejects if the request fails. */
  release(company: Company, number: string): Promise<boolean> {
    return this.numbers.release(series, company, number);
  }
}

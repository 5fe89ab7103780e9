import { Endpoint } from '../../../infrastructure/enums/endpoint';
import type { Company } from '../../../services/account/company';
import type { NumberSeries } from '../../../services/document/document-numbers';

export const opportunityNumbers: NumberSeries = {
  name: 'Opportunity',
  next: { endpoint: Endpoint.getNextOpportunityNumber, member: 'nextNumber' },
  release: { endpoint: Endpoint.releaseOpportunityNumber, member: 'opNumber', saying: 'Opportunity' },
  done: 'Changes Discarded',
};

/** Where the back office issues the numbers and users may change them, an opportunity begins with one. */
export function beginsWithNumber({ generateOpportunityNumbers, amendOpportunityNumbers }: Company): boolean {
  return generateOpportunityNumbers && amendOpportunityNumbers;
}

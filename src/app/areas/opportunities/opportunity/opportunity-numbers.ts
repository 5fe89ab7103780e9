import { Endpoint } from '../../../infrastructure/enums/endpoint';
import type { Company } from '../../../services/account/company';
import type { NumberSeries } from '../../../services/document/document-numbers';

export const opportunityNumbers: NumberSeries = {
  name: 'Opportunity',
  next: { endpoint: Endpoint.getNextOpportunityNumber, member: 'nextNumber' },
  release: { endpoint: Endpoint.releaseOpportunityNumber, member: 'opNumber', saying: 'Opportunity' },
  done: 'Changes Discarded',
};

/** Whether new opportunities get a number at once: the back office generates numbers, and users may amend them. */
export function beginsWithNumber({ generateOpportunityNumbers, amendOpportunityNumbers }: Company): boolean {
  return generateOpportunityNumbers && amendOpportunityNumbers;
}

import { withChanges } from '../../../infrastructure/utils/changes';
import { roundTo, withoutNoise } from '../../../infrastructure/utils/money';
import { stringIsNullOrEmpty } from '../../../infrastructure/utils/text';
import { uuid } from '../../../infrastructure/utils/uuid';
import type { Company } from '../../../services/account/company';
import type { Customer } from '../../../services/reference/customer';
import type { Opportunity } from '../../../services/reference/opportunity';
import type { Site } from '../../../services/reference/site';

/** Creates a copy that refers to its source, and to the first original in a chain of copies. */
export function copyOf(opportunity: Opportunity): Opportunity {
  const { id, oppNumber, dupRootId, dupRootJobNumber } = opportunity;
  return withChanges(opportunity, {
    uuid: uuid(),
    id: 0,
    rowVersion: 0,
    itemNumber: 0,
    noteNumber: 0,
    taskItemNumber: null,
    oppNumber: '',
    dupParentId: id,
    dupParentJobNumber: oppNumber,
    dupRootId: dupRootId || id,
    dupRootJobNumber: dupRootJobNumber || oppNumber,
  });
}

/** Labels of the required fields that are still empty. */
export function missingFields(opportunity: Opportunity, company: Company): string[] {
  const required = [
    ['Opportunity Number', company.generateOpportunityNumbers ? 'comes with saving' : opportunity.oppNumber],
    ['Name', opportunity.jobName],
    ['Assigned To', opportunity.assignedTo],
    ['Status', opportunity.statusRef],
    ['Stage', opportunity.stageRef],
    ['Client Name', opportunity.clientName],
  ] as const;
  return required.filter(([, value]) => stringIsNullOrEmpty(value)).map(([name]) => name);
}

/** Costs plus margin, which is a percentage of the costs. */
export function revenueOf({ estimatedCosts, estimatedMargin }: Opportunity): number {
  const costs = estimatedCosts ?? 0;
  return roundTo(costs + costs * (estimatedMargin / 100));
}

/** The margin as a percentage of the costs; 0 without costs. */
export function marginOf({ estimatedRevenue, estimatedCosts }: Opportunity): number {
  return estimatedCosts ? withoutNoise((((estimatedRevenue ?? 0) - estimatedCosts) / estimatedCosts) * 100) : 0;
}

export function addressOf(site: Site): Partial<Opportunity> {
  return {
    address1: site.siteRef,
    address2: site.address1,
    address3: site.address2,
    address4: site.addressTown,
    address5: site.addressCounty,
    address6: site.postCode,
  };
}

/** Leaves out the fifth address line, which customers don't have: the user's own entry stays. */
export function clientDetailsOf(customer: Customer): Partial<Opportunity> {
  return {
    clientName: customer.name,
    clientContact: customer.contactName,
    clientTelephone: customer.telephone,
    clientAddress1: customer.addressLine1,
    clientAddress2: customer.addressLine2,
    clientAddress3: customer.town,
    clientAddress4: customer.county,
    clientAddress6: customer.postCode,
  };
}

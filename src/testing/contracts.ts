import { TestBed } from '@angular/core/testing';
import type { Contract } from '../app/services/reference/contract';
import { MarloContractService } from '../app/services/reference/marlo-contract.service';

/** Adds the stored variations to contracts, with their items. */
export async function withVariations(contracts: readonly Contract[]): Promise<Contract[]> {
  const store = TestBed.inject(MarloContractService);
  for (const contract of contracts) {
    contract.variations = await store.getVariationsForContract(contract.uuid, { includeAllVariationStatuses: true });
    for (const variation of contract.variations)
      variation.itemReferences = await store.getItemReferencesForVariations([variation.uuid]);
  }
  return [...contracts];
}

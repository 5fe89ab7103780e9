import { Service } from '@angular/core';
import type { Contract, ContractVariation } from '../../infrastructure/classes/contract';

export interface ContractReading {
  /** Leaves the variations and their item references out. */
  skipChildCollections?: boolean;
  /** Variations of every status, not only those that may be worked on. */
  includeAllVariationStatuses?: boolean;
}

/** The contracts and quotations on the device. */
@Service()
export class MarloContractService {
  getOne(uuid: string, reading: ContractReading = {}): Promise<Contract | null> {
    void uuid;
    void reading;
    return Promise.resolve(null);
  }

  /** The current company's contracts, or its quotations. */
  getAll(reading: ContractReading & { quoteMode?: boolean } = {}): Promise<Contract[]> {
    void reading;
    return Promise.resolve([]);
  }

  getVariationByNumber(
    variationNumber: number,
    contractUuid: string,
    reading: ContractReading = {},
  ): Promise<ContractVariation | null> {
    void variationNumber;
    void contractUuid;
    void reading;
    return Promise.resolve(null);
  }
}

import { Service } from '@angular/core';
import type { Contract } from '../../infrastructure/classes/contract';

@Service()
export class MarloContractService {
  getOne(uuid: string, skipChildCollections = false): Promise<Contract | null> {
    void uuid;
    void skipChildCollections;
    return Promise.resolve(null);
  }
}

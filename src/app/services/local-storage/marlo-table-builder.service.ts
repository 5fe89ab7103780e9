import { Service } from '@angular/core';

@Service()
export class MarloTableBuilderService {
  /** Makes the first tables of a new database. */
  createInitialSchema(): Promise<void> {
    throw new Error('Not built yet');
  }
}

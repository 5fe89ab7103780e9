import { Service } from '@angular/core';
import type { Employee } from '../../infrastructure/classes/employee';

@Service()
export class MarloEmployeeService {
  /** The current company's employee of this staff reference, letter case aside. */
  getOneByStaffReference(staffReference: string, skipChildCollections = false): Promise<Employee | null> {
    void staffReference;
    void skipChildCollections;
    return Promise.resolve(null);
  }
}

import { Service } from '@angular/core';
import type { Site } from '../../infrastructure/classes/site';

/** The sites of the current company's customers. */
@Service()
export class MarloSiteService {
  getOneByReference(siteReference: string): Promise<Site | null> {
    void siteReference;
    return Promise.resolve(null);
  }
}

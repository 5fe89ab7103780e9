import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import type { Area } from '../relay.ts';

export const versionArea: Area = {
  [Endpoint.versionCheck]: (_request, office) => ({ version: office.version }),
};

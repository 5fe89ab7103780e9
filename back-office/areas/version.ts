import { Endpoint } from '../../src/app/infrastructure/enums/endpoint.ts';
import { type Area, message } from '../message.ts';

export const versionArea: Area = {
  [Endpoint.versionCheck]: message({}, ({ office }) => ({ version: office.version })),
};

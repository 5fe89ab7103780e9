/** The body of a request whose only parameter is the company: `companyId` is its back-office id. */
export class GenericRequest {
  constructor(readonly companyId: number) {}
}

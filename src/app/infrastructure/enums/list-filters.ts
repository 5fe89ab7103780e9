/** How the criteria of the contract-enquiry filter combine. */
export const SearchMatchMode = {
  or: '0',
  and: '1',
} as const;
export type SearchMatchMode = (typeof SearchMatchMode)[keyof typeof SearchMatchMode];

/** How the text criteria of the contract-enquiry filter match. */
export const SearchSpecificity = {
  like: '0',
  equals: '1',
} as const;
export type SearchSpecificity = (typeof SearchSpecificity)[keyof typeof SearchSpecificity];

export const OpportunityFilterOption = {
  open: 'Open',
  complete: 'Completed',
  all: 'All',
} as const;
export type OpportunityFilterOption = (typeof OpportunityFilterOption)[keyof typeof OpportunityFilterOption];

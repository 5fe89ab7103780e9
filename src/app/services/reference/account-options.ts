interface Account {
  name: string;
  postCode: string;
  emailAddress: string;
}

export function nameOf({ name }: Account): string {
  return name || '(no name)';
}

/** Where the account is and how it is written to. */
export function detailOf({ postCode, emailAddress }: Account): string {
  return [postCode, emailAddress].filter(Boolean).join(' | ');
}

interface Account {
  name: string;
  postCode: string;
  emailAddress: string;
}

export function nameOf({ name }: Account): string {
  return name || '(no name)';
}

export function detailOf({ postCode, emailAddress }: Account): string {
  return [postCode, emailAddress].filter(Boolean).join(' | ');
}

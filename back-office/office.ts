/** What the practice back office knows. Every copy of it starts from the same sample data. */
export interface Office {
  version: string;
}

export function openOffice(): Office {
  return { version: '27.1.35' };
}

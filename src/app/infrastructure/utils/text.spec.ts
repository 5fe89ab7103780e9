import { ciContains, ciEquals, emailAddressIsValid, stringEqualsIgnoreCase, stringIsNullOrEmpty } from './text';

it('treats missing and blank texts as empty, but not numbers or flags', () => {
  expect([undefined, null, '', ' \r\n\t'].map(stringIsNullOrEmpty)).toEqual([true, true, true, true]);
  expect([0, false, '0'].map(stringIsNullOrEmpty)).toEqual([false, false, false]);
});

it('ignores case, and also accents when comparing whole texts', () => {
  expect([ciContains('Site Office', 'site'), ciContains('Café', 'cafe'), ciContains('Site', '')]).toEqual([
    true,
    false,
    false,
  ]);
  expect([ciEquals('Café', 'CAFE'), ciEquals('a', 'b'), ciEquals('1', 1), ciEquals(null, null)]).toEqual([
    true,
    false,
    false,
    true,
  ]);
  expect(stringEqualsIgnoreCase(undefined, '')).toBe(true);
});

it('recognises valid e-mail addresses', () => {
  const valid = ['j.smith+site@example.co.uk', "o'neill@example.com"];
  const invalid = ['', undefined, 'j.smith', 'j.smith@', 'j..smith@example.com', 'a b@example.com', 'a@-b.com', 'a@b'];
  expect(valid.filter(emailAddressIsValid)).toEqual(valid);
  expect(invalid.filter(emailAddressIsValid)).toEqual([]);
});

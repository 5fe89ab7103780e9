import {
  brTagToNewLine,
  ciContains,
  ciEquals,
  emailAddressIsValid,
  newLineToBrTag,
  replaceWindowsNewLine,
  stringEqualsIgnoreCase,
  stringIncludes,
  stringIsNullOrEmpty,
  stringStripHtmlTags,
} from './text';

it('takes a missing or blank text for empty, and no number or flag', () => {
  expect([undefined, null, '', ' \r\n\t'].map(stringIsNullOrEmpty)).toEqual([true, true, true, true]);
  expect([0, false, '0'].map(stringIsNullOrEmpty)).toEqual([false, false, false]);
});

it.each([
  ['', '', false],
  ['Main Street', ' ', true],
  ['Main Street', ' main ', true],
  ['Main Street', 'mill', false],
  [1024, '02', true],
])('whether %j includes %j: %j', (input, search, expected) => {
  expect(stringIncludes(input, search)).toBe(expected);
});

it('compares texts without regard to case, and whole ones without regard to accents', () => {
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

it('converts line breaks and tags', () => {
  expect(String(newLineToBrTag('one\r\n<two>', 2))).toBe('one<br><br>&lt;two&gt;');
  expect(String(newLineToBrTag(' \n '))).toBe('');
  expect(brTagToNewLine('a<br>b<br/>c<BR>d')).toBe('a\r\nb<br/>c<BR>d');
  expect(replaceWindowsNewLine('a\r\nb\rc\nd')).toBe('a\nb\nc\nd');
  expect(stringStripHtmlTags('<p class="x">Ready</p> <> at 5 <b')).toBe('Ready <> at 5 ');
});

it('tells an e-mail address from other texts', () => {
  const valid = ['j.smith+site@example.co.uk', "o'neill@example.com"];
  const invalid = ['', undefined, 'j.smith', 'j.smith@', 'j..smith@example.com', 'a b@example.com', 'a@-b.com', 'a@b'];
  expect(valid.filter(emailAddressIsValid)).toEqual(valid);
  expect(invalid.filter(emailAddressIsValid)).toEqual([]);
});

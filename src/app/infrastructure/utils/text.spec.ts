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

it('treats missing and blank texts as empty, but not numbers or flags', () => {
  expect([undefined, null, '', ' \r\n\t'].map(stringIsNullOrEmpty)).toEqual([true, true, true, true]);
  expect([0, false, '0'].map(stringIsNullOrEmpty)).toEqual([false, false, false]);
});

it.each([
  ['', '', false],
  ['Main Street', ' ', true],
  ['Main Street', ' main ', true],
  ['Main Street', 'mill', false],
  [1024, '02', true],
])('%j includes %j: %j', (input, search, expected) => {
  expect(stringIncludes(input, search)).toBe(expected);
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

it('converts line breaks and tags', () => {
  expect(String(newLineToBrTag('one\r\n<two>', 2))).toBe('one<br><br>&lt;two&gt;');
  expect(String(newLineToBrTag(' \n '))).toBe('');
  expect(brTagToNewLine('a<br>b<br/>c<BR>d')).toBe('a\r\nb<br/>c<BR>d');
  expect(replaceWindowsNewLine('a\r\nb\rc\nd')).toBe('a\nb\nc\nd');
  expect(stringStripHtmlTags('<p class="x">Ready</p> <> at 5 <b')).toBe('Ready <> at 5 ');
});

it('recognises valid e-mail addresses', () => {
  const valid = ['j.smith+site@example.co.uk', "o'neill@example.com"];
  const invalid = ['', undefined, 'j.smith', 'j.smith@', 'j..smith@example.com', 'a b@example.com', 'a@-b.com', 'a@b'];
  expect(valid.filter(emailAddressIsValid)).toEqual(valid);
  expect(invalid.filter(emailAddressIsValid)).toEqual([]);
});

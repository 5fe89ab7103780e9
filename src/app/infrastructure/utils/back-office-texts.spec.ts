import { formatDocumentNumber, getFunctionTypeDescription, removeBrimleyErrorFormatting } from './back-office-texts';

const endPhrase = 'A problem has occured which the application cannot deal with please report this to support';

it.each([
  [`Type=3 Comments= Order "12" is locked. ${endPhrase}`, ' Order "12" is locked. '],
  ['Comments=a Comments=b', 'Comments a Comments b'],
  [`The order is locked!\r\nTry later. ${endPhrase}`, 'The order is locked Try later.'],
  ['String=Locked.String=MessageBoxIcon.StopString=Locked.String=By J. Smith', 'Locked.\r\nBy J. Smith'],
  [`String=Not your turn. ${endPhrase}Ref: 0012 String=MessageBoxIcon`, 'Not your turn.'],
  ['', ''],
])('extracts %j as %j', (message, expected) => {
  expect(removeBrimleyErrorFormatting(message)).toBe(expected);
});

it('writes document numbers with ten digits', () => {
  const written = ['0000000000', '0000000123', '0000000827', '2345678901'];
  expect([0, 123, '0000000827 ', '12345678901'].map(formatDocumentNumber)).toEqual(written);
});

it('names the function types', () => {
  expect(['m', 'D', 'q', 'mm', '', null, 'constructor'].map(getFunctionTypeDescription)).toEqual([
    'Minor Works',
    'Day Works',
    'Quoted Works',
    ...Array<string>(4).fill('(none)'),
  ]);
});

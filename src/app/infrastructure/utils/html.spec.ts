import { html, htmlAsText, linesAsHtml } from './html';

it('escapes what is inserted and keeps what the app itself marked up', () => {
  const name = html`<strong>${'<b>Smith & Sons</b>'}</strong>`;
  expect(String(html`${name}<br>${linesAsHtml('a\r\n<i>')}${undefined}`)).toBe(
    '<strong>&lt;b&gt;Smith &amp; Sons&lt;/b&gt;</strong><br>a<br>&lt;i&gt;',
  );
});

it('gives markup back as text, with the outside texts as they came', () => {
  expect(htmlAsText(html`<strong>Sent:</strong><BR />${'<br> &amp; "more"'}`)).toBe(
    '<strong>Sent:</strong>\n<br> &amp; "more"',
  );
});

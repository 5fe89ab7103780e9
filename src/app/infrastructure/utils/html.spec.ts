import { html, htmlAsText, linesAsHtml } from './html';

it("escapes inserted texts, but not the app's own markup", () => {
  const name = html`<strong>${'<b>Smith & Sons</b>'}</strong>`;
  expect(String(html`${name}<br>${linesAsHtml('a\r\n<i>')}${undefined}`)).toBe(
    '<strong>&lt;b&gt;Smith &amp; Sons&lt;/b&gt;</strong><br>a<br>&lt;i&gt;',
  );
});

it('converts markup to text, and restores the inserted texts', () => {
  expect(htmlAsText(html`<strong>Sent:</strong><BR />${'<br> &amp; "more"'}`)).toBe(
    '<strong>Sent:</strong>\n<br> &amp; "more"',
  );
});

/** Markup of the app's own making, in which every text from outside has been escaped. */
export class Html {
  constructor(private readonly markup: string) {}

  toString(): string {
    return this.markup;
  }
}

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' };

export function escapeHtml(text: string): string {
  return text.replace(/[&<>"']/g, character => entities[character]!);
}

/** Alerts, loaders and toasts show HTML: join their texts with this tag. Inserted values are escaped, inserted `Html` is kept. */
export function html(parts: TemplateStringsArray, ...values: (Html | string | number | null | undefined)[]): Html {
  return new Html(
    parts.reduce((markup, part, i) => {
      const value = values[i - 1];
      return markup + (value instanceof Html ? String(value) : escapeHtml(String(value ?? ''))) + part;
    }),
  );
}

/** Outside text with its line breaks kept, each as so many tags. */
export function linesAsHtml(text: string, breaks = 1): Html {
  return new Html(escapeHtml(text).replace(/\r\n|\r|\n/g, '<br>'.repeat(breaks)));
}

/** A message as markup: a text is outside text, whose line breaks are kept. */
export function asHtml(message: Html | string): Html {
  return typeof message === 'string' ? linesAsHtml(message) : message;
}

/** The text of our own markup for the clipboard: lines as lines and outside text as it came; other tags stay. */
export function htmlAsText(markup: Html): string {
  return String(markup)
    .replace(/<br\s*\/?>/gi, '\n')
    .replace(/&(amp|lt|gt|quot|#39);/g, entity => Object.keys(entities).find(key => entities[key] === entity)!);
}

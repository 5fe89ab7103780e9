/** Safe markup, built by the app with all outside text escaped. */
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

/** Builds markup for alerts, loaders and toasts. Escapes all inserted values except `Html`. */
export function html(parts: TemplateStringsArray, ...values: (Html | string | number | null | undefined)[]): Html {
  return new Html(
    parts.reduce((markup, part, i) => {
      const value = values[i - 1];
      return markup + (value instanceof Html ? String(value) : escapeHtml(String(value ?? ''))) + part;
    }),
  );
}

/** Escapes text and replaces each line break with this number of `<br>` tags. */
export function linesAsHtml(text: string, breaks = 1): Html {
  return new Html(escapeHtml(text).replace(/\r\n|\r|\n/g, '<br>'.repeat(breaks)));
}

/** Escapes a string and keeps its line breaks; returns `Html` unchanged. */
export function asHtml(message: Html | string): Html {
  return typeof message === 'string' ? linesAsHtml(message) : message;
}

/** Converts markup to text for the clipboard: restores line breaks and escaped characters, and keeps other tags. */
export function htmlAsText(markup: Html): string {
  return String(markup)
    .replace(/<br\s*\/?>/gi, '\n')
    .replace(/&(amp|lt|gt|quot|#39);/g, entity => Object.keys(entities).find(key => entities[key] === entity)!);
}

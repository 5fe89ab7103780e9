import { Pipe, type PipeTransform } from '@angular/core';
import { escapeHtml } from '../../infrastructure/utils/html';

/** Escapes text for `innerHTML` and highlights all matches of the search term. */
@Pipe({ name: 'highlight' })
export class HighlightSearchPipe implements PipeTransform {
  transform(value: string | number | null | undefined, searchTerm: string | null | undefined): string {
    const text = String(value ?? '');
    const term = searchTerm?.trim();
    if (!term) return escapeHtml(text);
    const matches = new RegExp(`(${term.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')})`, 'gi');
    return text
      .split(matches)
      .map((part, i) => (i % 2 ? `<mark>${escapeHtml(part)}</mark>` : escapeHtml(part)))
      .join('');
  }
}

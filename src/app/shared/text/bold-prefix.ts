import { Pipe, PipeTransform } from '@angular/core';

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };

const escape = (text: string) => text.replace(/[&<>"]/g, (character) => entities[character]);

/**
 * Markup in which every match of a search term stands out: strong, or with `bold` off in the normal
 * weight among strong words. The text itself is plain and stays so.
 */
@Pipe({ name: 'boldPrefix' })
export class BoldPrefixPipe implements PipeTransform {
  transform(text: string | null | undefined, term: string | null | undefined, bold = true): string {
    if (!text) return '';
    if (!term) return escape(text);
    const [open, close] = bold ? ['<b>', '</b>'] : ['<span class="fw-4">', '</span>'];
    const literal = new RegExp(`(${term.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')})`, 'gi');
    return text
      .split(literal)
      .map((piece, i) => (i % 2 ? `${open}${escape(piece)}${close}` : escape(piece)))
      .join('');
  }
}

import { Pipe, PipeTransform } from '@angular/core';

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };

const literally = (term: string) => new RegExp(`(${term.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')})`, 'gi');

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
    return text
      .split(literally(term))
      .map((piece, i) => (i % 2 ? `${open}${escape(piece)}${close}` : escape(piece)))
      .join('');
  }
}

/** The same for what is markup already: its words can match, its tags can't. */
@Pipe({ name: 'boldInMarkup' })
export class BoldInMarkupPipe implements PipeTransform {
  transform(markup: string | null | undefined, term: string | null | undefined): string {
    if (!markup || !term) return markup ?? '';
    return markup
      .split(/(<[^<>]*>)/)
      .map((piece, i) => (i % 2 ? piece : piece.replace(literally(term), '<b>$1</b>')))
      .join('');
  }
}

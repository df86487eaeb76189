import { Pipe, PipeTransform } from '@angular/core';

type Text = string | null | undefined;

/** Whether the text's line breaks count, as in plain text. In markup they don't. */
export const hasOwnLines = (text: Text): boolean => !/<(br|p|pre|div|ul|ol|h\d|table)\b/i.test(text ?? '');

/** A tag, whole or cut off in its attributes. */
const tags = /<\/?([a-z][\w-]*)(?:(?:[\s/][^<>]*)?>|\s+[\w-]+="[^<>]*$)/gi;

const isElement = (name: string) => !(document.createElement(name) instanceof HTMLUnknownElement);

/** Previews show the markup of the backend and the words of people alike: "a<b" and "<lobby desk>" are words. */
@Pipe({ name: 'replaceHtmlTags' })
export class ReplaceHtmlTagsPipe implements PipeTransform {
  transform(text: Text): string {
    return (text ?? '')
      .replace(tags, (tag, name: string) => (isElement(name) ? '' : tag))
      .replace(/&(nbsp|amp|gt);/g, ' ');
  }
}

@Pipe({ name: 'replaceLineBreak' })
export class ReplaceLineBreakPipe implements PipeTransform {
  transform(text: Text): string {
    // Names that are shown as markup elsewhere break their lines with a tag.
    return (text ?? '').replace(/<br\s*\/?>/gi, ' ').replace(/[\r\n]/g, '');
  }
}

/** An apostrophe between letters belongs to its word: "Grandma's". */
const punctuation = /(\p{L}'(?=\p{L}))|[{}[\]/?.,;:|*~`!^\-_+<>#$%&\\='"@]/gu;

const pictographs = new RegExp(
  [
    '[\\u{10000}-\\u{10FFFF}]',
    // A digit in a keycap goes with its frame.
    '[\\u0023-\\u0039]\\uFE0F?\\u20E3',
    '[\\u2190-\\u21FF\\u2600-\\u27BF]',
    '[\\u00A9\\u00AE\\u203C\\u2049\\u2122\\u2139\\u231A\\u231B\\u2328\\u23CF\\u23E9-\\u23F3\\u23F8-\\u23FA\\u24C2]',
    '[\\u25AA\\u25AB\\u25B6\\u25C0\\u25FB-\\u25FE\\u2934\\u2935\\u2B05-\\u2B07\\u2B1B\\u2B1C\\u2B50\\u2B55]',
    '[\\u3030\\u303D\\u3297\\u3299]',
  ].join('|'),
  'gu',
);

/** Names without the ornaments that some shops give them: punctuation turns into blanks, pictographs go. */
@Pipe({ name: 'replaceSpecialChar' })
export class ReplaceSpecialCharPipe implements PipeTransform {
  transform<T extends Text>(text: T): T | string {
    return text ? text.replace(punctuation, (_, within?: string) => within ?? ' ').replace(pictographs, '') : text;
  }
}

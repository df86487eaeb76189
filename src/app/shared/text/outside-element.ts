/** The classes that a text from outside may keep: those of the editor and of text styles, none that place anything. */
const looks = /^(ql-[\w-]+|fw-\d|ion-text-[\w-]+)$/;

/** Takes what could pose as a part of the app from an element of an outside text. Its links open beside the app. */
export function tame(element: Element): void {
  const kept = [...element.classList].filter((name) => looks.test(name));
  if (kept.length) element.setAttribute('class', kept.join(' '));
  else element.removeAttribute('class');
  if (/^a(rea)?$/.test(element.localName) && !element.hasAttribute('data-call')) {
    element.setAttribute('target', '_blank');
    element.setAttribute('rel', 'noopener noreferrer');
  }
}

/** A tag up to its end; what is quoted in it may hold any sign. */
const tags = /<[a-z](?:"[^"]*"|'[^']*'|[^'">])*/gi;
const handlers = /"[^"]*"|'[^']*'|(?<=[\s"'])(on)(?=[a-z]+\s*=)/gi;

/**
 * The same markup with its event handlers under names that no browser knows: `onclick` as `unarmed-onclick`.
 * The page's policy complains of every handler that is parsed, even where it is only read to be taken out.
 */
export const unarmed = (markup: string): string =>
  markup.replace(tags, (tag) => tag.replace(handlers, (part, on?: string) => (on ? `unarmed-${on}` : part)));

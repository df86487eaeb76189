import DOMPurify from 'dompurify';

import { readCall } from './calls';
import { filmFrame } from './frames';
import { tame, unarmed } from './outside-element';

/** The styles that a text may keep. Those that place something do no harm: nothing leaves the box around it. */
const looks =
  /^(color|background|font|line-height|letter-spacing|word|text|white-space|overflow|direction|vertical-align|margin|padding|border|(min-|max-)?(width|height)|aspect-ratio|object|display|flex|align|justify|row-gap|column|grid|float|clear|list-style|table-layout|caption-side|position|top|right|bottom|left|inset)/;

const purifier = DOMPurify(window);
let operations: readonly string[] = [];

purifier.addHook('uponSanitizeElement', (node, { tagName }) => {
  if (tagName !== 'iframe') return;
  const frame = node as HTMLIFrameElement;
  const film = filmFrame(frame.getAttribute('src'));
  if (film) frame.setAttribute('src', film);
  else frame.remove();
});

purifier.addHook('beforeSanitizeAttributes', (node) => {
  node.removeAttribute?.('data-call');
  const handler = operations.length ? node.getAttribute?.('unarmed-onclick') : undefined;
  if (handler && operations.includes(readCall(handler)?.name ?? '')) node.setAttribute('data-call', handler);
});

purifier.addHook('afterSanitizeAttributes', (node) => {
  tame(node);
  if ('style' in node) {
    const { style } = node as HTMLElement;
    for (const name of Array.from(style)) if (!looks.test(name)) style.removeProperty(name);
  }
  if (node.tagName === 'A' && node.hasAttribute('data-call')) node.setAttribute('href', '#');
});

/**
 * Markup of the backend and of people, fit to be shown: formatting, pictures, links, inline styles and
 * films stay; scripts, event handlers, script links, foreign frames, style sheets and forms go. Of the
 * click handlers those stay, as `data-call`, that call one of the `allowed` operations.
 *
 * The cleaner weighs 10 kB, so import this only where markup is shown.
 */
export function cleanHtml(markup: string, allowed: readonly string[] = []): string {
  operations = allowed;
  return purifier.sanitize(unarmed(markup), {
    ADD_TAGS: ['iframe'],
    ADD_ATTR: ['allow', 'allowfullscreen', 'frameborder'],
    // A dialog or a popover would show outside its box.
    FORBID_TAGS: ['style', 'form', 'input', 'textarea', 'select', 'dialog'],
    FORBID_ATTR: ['popover', 'popovertarget', 'popovertargetaction'],
  });
}

/**
 * The same in a box of its own, from which nothing can lie over the app's buttons. Markup that breaks
 * out of the box when it is read again is shown as the text it is.
 */
export function boxedHtml(markup: string, allowed?: readonly string[]): string {
  if (!markup) return '';
  const boxed = `<div class="rich-text">${cleanHtml(markup, allowed)}</div>`;
  const template = document.createElement('template');
  template.innerHTML = boxed;
  if (template.content.childNodes.length === 1) return boxed;
  const box = template.content.firstElementChild!;
  box.textContent = template.content.textContent;
  return box.outerHTML;
}

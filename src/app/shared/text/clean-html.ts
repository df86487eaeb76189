import DOMPurify from 'dompurify';

import { isFrameAddress } from './frames';

const purifier = DOMPurify(window);

purifier.addHook('uponSanitizeElement', (node, { tagName }) => {
  if (tagName === 'iframe' && !isFrameAddress((node as HTMLIFrameElement).src)) node.parentNode?.removeChild(node);
});

purifier.addHook('afterSanitizeAttributes', (node) => {
  // Inline styles stay, but nothing from outside may lie over the app's own buttons.
  if (node instanceof HTMLElement || 'style' in node) (node as HTMLElement).style.removeProperty('position');
  if (node.tagName === 'A' && node.hasAttribute('href')) {
    node.setAttribute('target', '_blank');
    node.setAttribute('rel', 'noopener noreferrer');
  }
});

/**
 * Markup of the backend and of people, fit to be shown: formatting, pictures, links, inline styles and
 * video frames stay; scripts, event handlers, script links, foreign frames, style sheets and forms go.
 *
 * The cleaner weighs 10 kB, so import this only where markup is shown.
 */
export function cleanHtml(markup: string): string {
  return purifier.sanitize(markup, {
    ADD_TAGS: ['iframe'],
    ADD_ATTR: ['allow', 'allowfullscreen', 'frameborder'],
    FORBID_TAGS: ['style', 'form'],
  });
}

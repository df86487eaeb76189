import { Renderer2, RendererFactory2, inject } from '@angular/core';

/**
 * A browser that translates the page takes each text out and puts a `<font>` in its place. What the app writes into the
 * text from then on, nobody would see. So a text returns before it changes, and the browser translates it anew.
 */
export function bearPageTranslation(): void {
  const renderer = inject(RendererFactory2).createRenderer(null, null);
  const standIns = new WeakMap<Node, ChildNode>();

  /** It may stand in for one text after the other, taken out before or after it came. */
  const note = (changes: MutationRecord[]) =>
    changes.forEach(({ target, addedNodes: [added] }, i) => {
      if (added?.nodeName !== 'FONT') return;
      const text = [changes[i], changes[i - 1], changes[i + 1]]
        .map((change) => (change?.target === target ? change.removedNodes[0] : undefined))
        .find((node) => node?.nodeType === Node.TEXT_NODE && !standIns.has(node));
      if (!text) return;
      standIns.set(text, added as ChildNode);
      startReturning();
    });

  const bringBack = (text: Node | null) => {
    const standIn = text && standIns.get(text);
    if (!standIn) return;
    standIns.delete(text);
    // Where the browser shows the original again, the text is back already.
    if (standIn.parentNode && !text.parentNode) standIn.replaceWith(text);
  };

  let isReturning = false;
  /** All of Angular's renderers share these; they stay as they are until something is translated. */
  const startReturning = () => {
    if (isReturning) return;
    isReturning = true;
    const shared = Object.getPrototypeOf(renderer) as Renderer2;
    const { insertBefore, removeChild, setValue } = shared;
    shared.setValue = function (node: Node, value) {
      bringBack(node);
      setValue.call(this, node, value);
    };
    shared.removeChild = function (parent, child: Node, ...more) {
      bringBack(child);
      removeChild.call(this, parent, child, ...more);
    };
    shared.insertBefore = function (parent, child, next: Node | null, ...more) {
      bringBack(next);
      insertBefore.call(this, parent, child, next, ...more);
    };
  };

  new MutationObserver(note).observe(document.body, { childList: true, subtree: true });
}

import { Injectable, Provider, Renderer2, RendererFactory2, RendererType2 } from '@angular/core';
import { ɵDomRendererFactory2 as DomRendererFactory } from '@angular/platform-browser';

/**
 * A browser that translates the page takes each text out and puts a `<font>` in its place. What the app writes into the
 * text from then on, nobody would see. So a text returns before it changes, and the browser translates it anew.
 */
export const toleratePageTranslation = (): Provider => ({
  provide: RendererFactory2,
  useClass: TolerantRendererFactory,
});

@Injectable()
class TolerantRendererFactory extends DomRendererFactory {
  private readonly tolerant = new WeakMap<Renderer2, Renderer2>();
  private readonly bringBack = followTranslation();

  override createRenderer(element: unknown, type: RendererType2 | null): Renderer2 {
    const renderer = super.createRenderer(element, type);
    let tolerant = this.tolerant.get(renderer);
    if (!tolerant) this.tolerant.set(renderer, (tolerant = this.tolerate(renderer)));
    return tolerant;
  }

  /** The renderer, with methods of its own for what changes or moves a text. */
  private tolerate(renderer: Renderer2): Renderer2 {
    const { bringBack } = this;
    const changes: Pick<Renderer2, 'insertBefore' | 'removeChild' | 'setValue'> = {
      setValue(node: Node, value) {
        bringBack(node);
        renderer.setValue(node, value);
      },
      removeChild(parent, child: Node, ...more) {
        bringBack(child);
        renderer.removeChild(parent, child, ...more);
      },
      insertBefore(parent, child, next: Node | null, ...more) {
        bringBack(next);
        renderer.insertBefore(parent, child, next, ...more);
      },
    };
    return Object.assign(Object.create(renderer) as Renderer2, changes);
  }
}

/** Returns a function that puts a text back into the place of its translation. */
function followTranslation(): (text: Node | null) => void {
  const standIns = new WeakMap<Node, ChildNode>();

  /** Finds the text that a new `<font>` replaces: it may be removed just before or after. */
  const note = (changes: MutationRecord[]) =>
    changes.forEach(({ target, addedNodes: [added] }, i) => {
      if (added?.nodeName !== 'FONT') return;
      const text = [changes[i], changes[i - 1], changes[i + 1]]
        .map((change) => (change?.target === target ? change.removedNodes[0] : undefined))
        .find((node) => node?.nodeType === Node.TEXT_NODE && !standIns.has(node));
      if (text) standIns.set(text, added as ChildNode);
    });
  new MutationObserver(note).observe(document.body, { childList: true, subtree: true });

  return (text) => {
    const standIn = text && standIns.get(text);
    if (!standIn) return;
    standIns.delete(text);
    // Where the browser shows the original again, the text is back already.
    if (standIn.parentNode && !text.parentNode) standIn.replaceWith(text);
  };
}

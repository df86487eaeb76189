import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  ViewEncapsulation,
  afterNextRender,
  effect,
  forwardRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import type Quill from 'quill';
import type Video from 'quill/formats/video';

import { filmFrame } from '@/shared/text/frames';
import { hasOwnLines } from '@/shared/text/plain-text';

/** The text as HTML. Empty lines alone are no text, but a film or a picture is. */
const read = (editor: Quill): string =>
  editor.getText().trim() || editor.root.querySelector('iframe, img')
    ? editor
        .getSemanticHTML()
        // The editor writes every blank as a non-breaking one, and no line could end there. Only those stay that would
        // vanish as plain ones: before another blank, and alone in bold, as other editors mark an empty line.
        .replace(/&nbsp;(?!&nbsp;|<\/\w+><\/)/g, ' ')
        // Without a break in it, an empty line would have no height.
        .replace(/<(p|h\d|blockquote)([^>]*)> ?<\/\1>/g, '<$1$2><br></$1>')
        // In one character each: the length of a text is limited.
        .replaceAll('&nbsp;', '\u00a0')
    : '';

/**
 * A text with its formatting, as HTML. Where it is shown it goes through the `safe` pipe.
 *
 *   <app-rich-text formControlName="description" [label]="'메뉴소개' | translate" />
 */
@Component({
  selector: 'app-rich-text',
  template: `<div #box></div>`,
  styleUrl: './rich-text.scss',
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => RichText), multi: true }],
})
export class RichText implements ControlValueAccessor {
  readonly label = input.required<string>();
  readonly placeholder = input('');

  private readonly box = viewChild.required<ElementRef<HTMLElement>>('box');
  private readonly destroyRef = inject(DestroyRef);
  /** Loads after the page. Until then `value` and `isDisabled` hold what it was told. */
  private readonly editor = signal<Quill | undefined>(undefined);
  private value = '';
  /** The given text as the editor writes it, to tell whether it was changed. */
  private asShown = '';
  private isDisabled = false;
  private changed: (value: string) => void = () => undefined;
  private touched: () => void = () => undefined;

  constructor() {
    afterNextRender(() => void this.open());
    effect(() => {
      const root = this.editor()?.root;
      root?.setAttribute('aria-label', this.label());
      root?.setAttribute('data-placeholder', this.placeholder());
    });
  }

  private async open(): Promise<void> {
    const { default: Editor, Delta } = await import('quill');
    if (this.destroyRef.destroyed) return;
    const film = Editor.import('formats/video') as typeof Video;
    // As where the text is shown: films play, and no page of a stranger opens here.
    film.value = (frame) => filmFrame(frame.getAttribute('src')) ?? null;
    // The editor itself writes films as links.
    film.prototype.html = function () {
      return this.domNode.outerHTML;
    };
    const editor = new Editor(this.box().nativeElement, {
      // A pasted photo would become part of the text, in millions of characters.
      modules: { toolbar: false, uploader: { handler: () => undefined } },
    });
    // The address of any other frame stays, as a link.
    editor.clipboard.addMatcher('iframe', (frame, content) => {
      const address = (frame as Element).getAttribute('src') ?? '';
      return filmFrame(address) ? content : new Delta().insert(address, { link: address }).insert('\n');
    });
    editor.root.setAttribute('role', 'textbox');
    editor.root.setAttribute('aria-multiline', 'true');
    this.show(editor);
    // "Undo" must not take away the first text.
    editor.history.clear();
    editor.enable(!this.isDisabled);
    editor.on('text-change', (_now, _before, source) => {
      if (source !== 'user') return;
      const text = read(editor);
      // When all changes are undone, the text is the given one, unless that was empty lines alone.
      this.changed(text && text === this.asShown ? this.value : text);
    });
    editor.on('selection-change', (range) => {
      if (!range) this.touched();
    });
    this.editor.set(editor);
  }

  private show(editor: Quill): void {
    const html = hasOwnLines(this.value) ? this.value.replaceAll('\n', '<br>') : this.value;
    editor.setContents(editor.clipboard.convert({ html }));
    this.asShown = read(editor);
  }

  writeValue(value: string | null): void {
    this.value = value ?? '';
    const editor = this.editor();
    if (editor) this.show(editor);
  }

  registerOnChange(changed: (value: string) => void): void {
    this.changed = changed;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  setDisabledState(isDisabled: boolean): void {
    this.isDisabled = isDisabled;
    this.editor()?.enable(!isDisabled);
  }
}

import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  computed,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronDown } from 'ionicons/icons';

import { Icon } from '@/core/icon';

import { hasOwnLines } from '../text/plain-text';
import { SafePipe } from '../text/safe';

const heightWithPicture = 500;

/** A long description. Only its beginning shows until somebody unfolds it. */
@Component({
  selector: 'app-collapsible-message',
  imports: [Icon, SafePipe, TranslatePipe],
  template: `
    <div class="text" [class.cut-off]="isCut()" [style.maxHeight.px]="isOpen() ? fullHeight() : least()">
      <div #content class="rich-text" [class.plain]="isPlain()" [innerHTML]="message() | safe: 'html'"></div>
    </div>
    @if (overflows()) {
      <button type="button" [class.wide]="hasPicture()" [attr.aria-expanded]="isOpen()" (click)="isOpen.set(!isOpen())">
        <span [class.only-heard]="!hasPicture()">
          {{ (isOpen() ? '상세정보 접기' : '상세정보 펼쳐보기') | translate }}
        </span>
        <app-icon [icon]="icon" [class.up]="isOpen()" />
      </button>
    }
  `,
  styleUrl: './collapsible-message.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CollapsibleMessage {
  protected readonly icon = chevronDown;

  private readonly content = viewChild.required<ElementRef<HTMLElement>>('content');

  readonly message = input<string | null | undefined>('');
  readonly maxHeight = input(100);

  protected readonly isOpen = signal(false);
  /** The height of the whole text, to which it unfolds. */
  protected readonly fullHeight = signal(0);
  protected readonly hasPicture = computed(() => !!this.message()?.includes('<img'));
  protected readonly isPlain = computed(() => hasOwnLines(this.message()));
  protected readonly least = computed(() => (this.hasPicture() ? heightWithPicture : this.maxHeight()));
  protected readonly overflows = computed(() => this.fullHeight() > this.least());
  protected readonly isCut = computed(() => this.overflows() && !this.isOpen());

  constructor() {
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const { nativeElement } = this.content();
      const observer = new ResizeObserver(() => this.fullHeight.set(nativeElement.scrollHeight));
      observer.observe(nativeElement);
      destroyRef.onDestroy(() => observer.disconnect());
    });
  }
}

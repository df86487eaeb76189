import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  input,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { TranslatePipe } from '@ngx-translate/core';

import { ToastService } from '@/core/feedback/toast-service';
import { isWritten } from '@/shared/once/is-written';
import type { Suggestions } from '@/shared/once/suggestions';

/**
 * The field at the top of a search. It drives the suggestions, which the page shows itself, and tells
 * when the text is to be searched for.
 *
 *   <app-search-field [(text)]="searchText" [words]="words" (searched)="search()" />
 */
@Component({
  selector: 'app-search-field',
  imports: [IonSearchbar, TranslatePipe],
  template: `
    <ion-searchbar
      enterkeyhint="search"
      showClearButton="focus"
      [placeholder]="placeholder() | translate"
      [value]="text()"
      (ionInput)="typed($event.detail.value ?? '')"
      (ionFocus)="isFocused.set(true); words().focus()"
      (ionBlur)="isFocused.set(false); words().blur()"
      (keydown.enter)="enter($event)"
    />
    @if (isFocused()) {
      <!-- The field keeps the focus until the tap has landed. -->
      <button class="button text" type="button" (mousedown)="$event.preventDefault()" (click)="cancel()">
        {{ '취소|단추' | translate }}
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
    }

    ion-searchbar {
      flex: 1;
      min-width: 0;

      &:last-child {
        padding-inline-end: var(--edge);
      }
    }

    .button {
      flex: none;
      padding-inline: var(--space-2) var(--space-3);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SearchField {
  private readonly toastService = inject(ToastService);
  private readonly bar = viewChild.required<IonSearchbar, ElementRef<HTMLIonSearchbarElement>>(IonSearchbar, {
    read: ElementRef,
  });

  readonly text = model('');
  readonly words = input.required<Pick<Suggestions<unknown>, 'type' | 'focus' | 'blur'>>();
  readonly placeholder = input('검색어 입력');
  /** The text that was searched for last: it comes back when typing is cancelled. */
  readonly asked = input('');
  /** An empty text finds everything. */
  readonly mayBeEmpty = input(false);
  readonly searched = output();
  readonly cancelled = output();

  protected readonly isFocused = signal(false);

  focus = () => this.bar().nativeElement.setFocus();

  protected typed(text: string): void {
    this.text.set(text);
    this.words().type(text);
  }

  protected async cancel(): Promise<void> {
    this.typed('');
    this.text.set(this.asked());
    (await this.bar().nativeElement.getInputElement()).blur();
    this.cancelled.emit();
  }

  protected enter(event: Event): void {
    if (!isWritten(event)) return;
    const field = event.target as HTMLInputElement;
    const text = field.value.trim();
    if (!text && !this.mayBeEmpty()) {
      void this.toastService.warningTopToast('검색어를 입력해주세요');
      return;
    }
    field.blur();
    this.text.set(text);
    this.searched.emit();
  }
}

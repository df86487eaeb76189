import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { arrowUpOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { whenScrolled } from '@/shared/once/when-scrolled';

/** Comes up once somebody has scrolled far down: `<app-back-to-top />` among the `floats` of an `ion-content`. */
@Component({
  selector: 'app-back-to-top',
  imports: [Icon, TranslatePipe],
  template: `
    @if (isFar()) {
      <button class="round-button" type="button" [attr.aria-label]="'맨위로' | translate" (click)="gotoTop()">
        <app-icon [icon]="icon" />
      </button>
    }
  `,
  styles: `
    button {
      background: var(--card);
      box-shadow: var(--float);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BackToTop {
  protected readonly icon = arrowUpOutline;
  protected readonly isFar = signal(false);
  private scroller?: HTMLElement;

  constructor() {
    whenScrolled((scroller) => {
      this.scroller = scroller;
      this.isFar.set(scroller.scrollTop > 800);
    });
  }

  protected gotoTop(): void {
    this.scroller?.scrollTo({ top: 0 });
  }
}

import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { trashOutline } from 'ionicons/icons';
import { filter } from 'rxjs';

import { CourierFee } from '@/shop/courier-fee';

import { CartCheck } from './cart-check';
import { CartCheckout } from './cart-checkout';
import { CartContent } from './cart-content';

/** The cart among the tabs. It stays, and asks anew whenever somebody comes. */
@Component({
  selector: 'app-cart',
  imports: [CartCheckout, CartContent, IonButtons, IonContent, IonHeader, IonIcon, IonTitle, IonToolbar, TranslatePipe],
  providers: [CartCheck, CourierFee],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-title>{{ '장바구니' | translate }}</ion-title>
        @if (check.items().length) {
          <ion-buttons slot="end">
            <button
              class="round-button"
              type="button"
              [attr.aria-label]="'장바구니 비우기' | translate"
              (click)="check.deleteCartConfirm()"
            >
              <ion-icon name="trash-outline" aria-hidden="true" />
            </button>
          </ion-buttons>
        }
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <app-cart-content />
    </ion-content>
    @if (check.items().length && !check.errorGetCheckout()) {
      <footer class="action-bar"><app-cart-checkout /></footer>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CartTab {
  protected readonly check = inject(CartCheck);

  constructor() {
    addIcons({ trashOutline });
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationEnd && /^\/cart($|[/?])/.test(event.urlAfterRedirects)),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.check.open());
  }
}

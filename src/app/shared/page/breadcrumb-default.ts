import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonPopover } from '@ionic/angular/ion-popover';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { arrowForwardCircle, ellipsisHorizontal } from 'ionicons/icons';

import { Icon } from '@/core/icon';

import { NavigationService } from './navigation-service';
import { BreadcrumbLink, trailOf } from './trail';

/** The path to a page of the owner's or the operator's, with links back up. */
@Component({
  selector: 'app-breadcrumb-default',
  imports: [Icon, IonPopover, TranslatePipe],
  template: `
    <nav [attr.aria-label]="'경로' | translate">
      @if (trail().hidden.length) {
        <button class="round-button" type="button" [attr.aria-label]="'이전 단계' | translate" (click)="open($event)">
          <app-icon [icon]="icons.ellipsisHorizontal" />
        </button>
        <app-icon class="between" [icon]="icons.arrowForwardCircle" />
      }
      @for (step of trail().shown; track $index) {
        @if (step.isCurrent) {
          <span class="cut-2" aria-current="page">{{ step.link.label! | translate }}</span>
        } @else {
          <a [href]="step.link.href" (click)="go($event, step.link)">{{ step.link.label! | translate }}</a>
          <app-icon class="between" [icon]="icons.arrowForwardCircle" />
        }
      }
    </nav>
    <ion-popover
      #steps
      role="dialog"
      [attr.aria-label]="'이전 단계' | translate"
      [isOpen]="!!anchor()"
      [event]="anchor()"
      (didDismiss)="anchor.set(undefined)"
    >
      <ng-template>
        @for (link of trail().hidden; track $index) {
          <button class="step" type="button" (click)="jump(link, steps)">{{ link.label! | translate }}</button>
        }
      </ng-template>
    </ion-popover>
  `,
  styleUrl: './breadcrumb-default.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BreadcrumbDefault {
  private readonly navigation = inject(NavController);
  private readonly navigationService = inject(NavigationService);
  private readonly router = inject(Router);
  protected readonly icons = { arrowForwardCircle, ellipsisHorizontal };

  readonly links = input<BreadcrumbLink[]>([]);

  protected readonly trail = computed(() => trailOf(this.links()));
  protected readonly anchor = signal<Event | undefined>(undefined);

  protected open(event: Event): void {
    this.anchor.set(event);
  }

  protected go(event: Event, { href }: BreadcrumbLink): void {
    event.preventDefault();
    void this.navigation.navigateBack(href || '/');
  }

  protected async jump({ href }: BreadcrumbLink, steps: IonPopover): Promise<void> {
    const start_url = this.router.url;
    // Closes the popover first, or it would stay over the next page.
    await steps.dismiss();
    void this.navigation.navigateBack(href || '/');
    this.navigationService.publishMovePage({ type: 'bread', start_url });
  }
}

import { ChangeDetectionStrategy, Component, Signal, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { Icon } from '@/core/icon';
import { OwnOverlay } from '@/core/overlays/own-overlay';

import { Action } from './action';

/** What else can be done, in groups. It follows the order while it is open, and closes with what was tapped. */
@Component({
  selector: 'app-more-modal',
  imports: [Icon, TranslatePipe],
  template: `
    <div class="ion-content-scroll-host">
      @for (group of groups()(); track $index) {
        <ul class="rows">
          @for (action of group; track action.text) {
            <li>
              <button class="row" type="button" [disabled]="action.disabled" (click)="overlay.close(action)">
                @if (action.icon) {
                  <app-icon [icon]="action.icon" />
                }
                <span>{{ action.text | translate }} {{ action.count }}</span>
                @if (action.minutes !== undefined) {
                  <span class="end">{{ action.minutes }}{{ '분' | translate }}</span>
                }
              </button>
            </li>
          }
        </ul>
      }
    </div>
    <footer>
      <button class="button" type="button" (click)="overlay.close()">{{ '닫기' | translate }}</button>
    </footer>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MoreModal {
  protected readonly overlay = inject(OwnOverlay);
  readonly groups = input.required<Signal<readonly (readonly Action[])[]>>();
}

import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward, locationOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { ServiceArea } from '@/core/records/service-area';
import { ListState } from '@/shared/lists/list-state';
import { record } from '@/shared/once/record';
import { ModalHeader } from '@/shared/page/page-header';

import { ServiceAreaService } from './service-area-service';

/** Offers the places where the service is at work, to somebody who is elsewhere or wants to look there. */
@Component({
  selector: 'app-service-area-modal',
  imports: [Icon, IonContent, ListState, ModalHeader, TranslatePipe],
  template: `
    <ion-header appModal="서비스 지역 선택" (closed)="close()" />
    <ion-content class="grouped">
      @if (isOutside()) {
        <p class="lead">
          {{ '현재 고객님이 위치한 곳은 서비스 가능지역이 아닙니다.곧 서비스가 가능하도록 준비하겠습니다' | translate }}
        </p>
      }
      <app-list-state [list]="groups" skeleton="list" />
      @for (group of groups.value(); track group.name) {
        @if (group.children?.length) {
          <h2 class="section-title">{{ group.name | translate }}</h2>
          <ul class="rows">
            @for (area of group.children; track area.id) {
              <li>
                <button class="row" type="button" (click)="select(area)">
                  <app-icon [icon]="icons.locationOutline" />
                  <span class="place">
                    <strong>{{ area.name | translate }}</strong>
                    <small class="muted cut">{{ area.default_short_address }}</small>
                  </span>
                  <app-icon class="end" [icon]="icons.chevronForward" />
                </button>
              </li>
            }
          </ul>
        }
      }
    </ion-content>
  `,
  styleUrl: './service-area-modal.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServiceAreaModal {
  private readonly overlay = inject(OwnOverlay);
  private readonly serviceAreaService = inject(ServiceAreaService);
  protected readonly icons = { chevronForward, locationOutline };

  /** The user is outside all areas with deliveries. */
  readonly isOutside = input(true);

  protected readonly groups = record(() => this.serviceAreaService.getPublic());

  constructor() {
    void this.groups.refresh();
  }

  protected select(serviceArea: ServiceArea): void {
    void this.overlay.close({ state: 'selected', serviceArea });
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}

import { ChangeDetectionStrategy, Component, OnInit, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { chevronForward, locationOutline } from 'ionicons/icons';
import { finalize } from 'rxjs';

import { OwnOverlay } from '@/core/overlays/own-overlay';
import { ServiceArea, ServiceAreaGroup } from '@/core/records/service-area';
import { Empty, EmptyState } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { ModalHeader } from '@/shared/lists/page-header';

import { ServiceAreaService } from './service-area-service';

/** Offers the places where the service is at work, to somebody who is elsewhere or wants to look there. */
@Component({
  selector: 'app-service-area-modal',
  imports: [Empty, IonContent, IonIcon, ListSkeleton, ModalHeader, TranslatePipe],
  template: `
    <ion-header appModal="서비스 지역 선택" (closed)="close()" />
    <ion-content class="grouped">
      @if (isOutside()) {
        <p class="lead">
          {{ '현재 고객님이 위치한 곳은 서비스 가능지역이 아닙니다.곧 서비스가 가능하도록 준비하겠습니다' | translate }}
        </p>
      }
      @if (loading()) {
        <app-list-skeleton type="list" />
      } @else if (failed()) {
        <app-empty [empty]="failure" (AddComment)="load()" />
      }
      @for (group of groups(); track group.name) {
        @if (group.children.length) {
          <h2 class="section-title">{{ group.name | translate }}</h2>
          <ul class="rows">
            @for (area of group.children; track area.id) {
              <li>
                <button class="row" type="button" (click)="select(area)">
                  <ion-icon name="location-outline" aria-hidden="true" />
                  <span class="place">
                    <strong>{{ area.name | translate }}</strong>
                    <small class="muted cut">{{ area.default_short_address }}</small>
                  </span>
                  <ion-icon class="end" name="chevron-forward" aria-hidden="true" />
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
export class ServiceAreaModal implements OnInit {
  private readonly overlay = inject(OwnOverlay);
  private readonly serviceAreaService = inject(ServiceAreaService);

  /** Nothing delivers to where the person is. */
  readonly isOutside = input(true);

  protected readonly groups = signal<ServiceAreaGroup[]>([]);
  protected readonly loading = signal(true);
  protected readonly failed = signal(false);
  protected readonly failure: EmptyState = {
    title: '현재 네트워크 사정이 좋지 않습니다. 새로고침 하시거나 잠시후 다시 시도 부탁드립니다',
    button_text: '다시 시도',
    button_event: 'add_comment',
  };

  constructor() {
    addIcons({ chevronForward, locationOutline });
  }

  ngOnInit(): void {
    this.load();
  }

  protected load(): void {
    this.loading.set(true);
    this.failed.set(false);
    this.serviceAreaService
      .getPublic()
      .pipe(finalize(() => this.loading.set(false)))
      .subscribe({ next: (groups) => this.groups.set(groups), error: () => this.failed.set(true) });
  }

  protected select(serviceArea: ServiceArea): void {
    void this.overlay.close({ state: 'selected', serviceArea });
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}

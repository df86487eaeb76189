import { ChangeDetectionStrategy, Component, OnInit, inject, signal } from '@angular/core';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { chevronForward, closeOutline } from 'ionicons/icons';

import { ServiceArea, ServiceAreaGroup } from '@/core/records/service-area';

import { ServiceAreaService } from './service-area-service';

/** Offers the places where the service is at work to somebody who is elsewhere. */
@Component({
  selector: 'app-service-area-modal',
  imports: [IonButtons, IonContent, IonHeader, IonIcon, IonProgressBar, IonTitle, IonToolbar, TranslatePipe],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start">
          <button class="round-button" type="button" [attr.aria-label]="'닫기' | translate" (click)="close()">
            <ion-icon name="close-outline" aria-hidden="true" />
          </button>
        </ion-buttons>
        <ion-title>{{ '서비스 지역 선택' | translate }}</ion-title>
        @if (loading()) {
          <ion-progress-bar type="indeterminate" />
        }
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <p class="lead muted">
        {{ '현재 고객님이 위치한 곳은 서비스 가능지역이 아닙니다.곧 서비스가 가능하도록 준비하겠습니다' | translate }}
      </p>
      @for (group of groups(); track group.name) {
        @if (group.children.length) {
          <h2 class="section-title">{{ group.name | translate }}</h2>
          <ul class="card">
            @for (area of group.children; track area.id) {
              <li>
                <button type="button" (click)="select(area)">
                  {{ area.name | translate }} <ion-icon name="chevron-forward" aria-hidden="true" />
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
  private readonly modals = inject(ModalController);
  private readonly serviceAreaService = inject(ServiceAreaService);

  protected readonly groups = signal<ServiceAreaGroup[]>([]);
  protected readonly loading = signal(true);

  constructor() {
    addIcons({ chevronForward, closeOutline });
  }

  ngOnInit(): void {
    this.serviceAreaService.getPublic().subscribe({
      next: (groups) => {
        this.groups.set(groups);
        this.loading.set(false);
      },
      error: () => this.loading.set(false),
    });
  }

  protected select(serviceArea: ServiceArea): void {
    void this.modals.dismiss({ state: 'selected', serviceArea });
  }

  protected close(): void {
    void this.modals.dismiss({ state: 'close' });
  }
}

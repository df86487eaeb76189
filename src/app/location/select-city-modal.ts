import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { checkmarkOutline, closeOutline } from 'ionicons/icons';

import { CityChoice, CountryChoice, citiesFor } from './city-choice';

@Component({
  selector: 'app-select-city-modal',
  imports: [IonButtons, IonContent, IonHeader, IonIcon, IonSearchbar, IonTitle, IonToolbar, TranslatePipe],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start">
          <button class="round-button" type="button" [attr.aria-label]="'닫기' | translate" (click)="close()">
            <ion-icon name="close-outline" aria-hidden="true" />
          </button>
        </ion-buttons>
        <ion-title>{{ title() | translate }}</ion-title>
      </ion-toolbar>
      <ion-toolbar>
        <ion-searchbar [placeholder]="'도시' | translate" (ionInput)="asked.set($event.detail.value)" />
      </ion-toolbar>
    </ion-header>
    <ion-content>
      @for (country of shown(); track country.title) {
        <h2 class="section-title">{{ country.title }}</h2>
        <ul class="card">
          @for (city of country.children; track city.key) {
            <li>
              <button type="button" [attr.aria-current]="city.key === selectedCity()" (click)="select(country, city)">
                {{ city.title }}
                @if (city.key === selectedCity()) {
                  <ion-icon name="checkmark-outline" size="large" aria-hidden="true" />
                }
              </button>
            </li>
          }
        </ul>
      }
    </ion-content>
  `,
  styleUrl: './service-area-modal.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectCityModal {
  private readonly modals = inject(ModalController);

  readonly serviceAreaOptions = input<CountryChoice[]>([]);
  readonly selectedCity = input('');
  readonly title = input('');

  protected readonly asked = signal<string | null | undefined>('');
  protected readonly shown = computed(() => citiesFor(this.serviceAreaOptions(), this.asked()));

  constructor() {
    addIcons({ checkmarkOutline, closeOutline });
  }

  protected select(shown: CountryChoice, cityItem: CityChoice): void {
    const countryItem = this.serviceAreaOptions().find(({ title }) => title === shown.title);
    void this.modals.dismiss({ countryItem, cityItem }, 'select');
  }

  protected close(): void {
    void this.modals.dismiss({}, 'close');
  }
}

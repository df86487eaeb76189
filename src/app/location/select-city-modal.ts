import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { checkmarkOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { ModalHeader } from '@/shared/page/page-header';

import { CityChoice, CountryChoice, citiesFor } from './city-choice';

@Component({
  selector: 'app-select-city-modal',
  imports: [Icon, IonContent, IonSearchbar, IonToolbar, ModalHeader, TranslatePipe],
  template: `
    <ion-header [appModal]="title()" (closed)="close()">
      <ion-toolbar>
        <ion-searchbar [placeholder]="'도시' | translate" (ionInput)="asked.set($event.detail.value)" />
      </ion-toolbar>
    </ion-header>
    <ion-content class="grouped">
      @for (country of shown(); track country.title) {
        <h2 class="section-title">{{ country.title }}</h2>
        <ul class="rows">
          @for (city of country.children; track city.key) {
            <li>
              <button
                class="row"
                type="button"
                [attr.aria-current]="city.key === selectedCity()"
                (click)="select(country, city)"
              >
                {{ city.title }}
                @if (city.key === selectedCity()) {
                  <app-icon class="end" [icon]="icon" />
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
  private readonly overlay = inject(OwnOverlay);
  protected readonly icon = checkmarkOutline;

  readonly serviceAreaOptions = input<CountryChoice[]>([]);
  readonly selectedCity = input('');
  readonly title = input('');

  protected readonly asked = signal<string | null | undefined>('');
  protected readonly shown = computed(() => citiesFor(this.serviceAreaOptions(), this.asked()));

  protected select(shown: CountryChoice, cityItem: CityChoice): void {
    const countryItem = this.serviceAreaOptions().find(({ title }) => title === shown.title);
    void this.overlay.close({ countryItem, cityItem }, 'select');
  }

  protected close(): void {
    void this.overlay.close({}, 'close');
  }
}

import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronDown } from 'ionicons/icons';

import { SoundService } from '@/core/feedback/sound-service';
import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { CountryChoice } from '@/location/city-choice';
import { openSelectCity } from '@/location/open-select-city';
import { EditorField } from '@/shop-manage/catalogue/fields/editor-field';

/** One of the cities where the service is at work, by its code. */
@Component({
  selector: 'app-city-field',
  imports: [Icon, TranslatePipe],
  template: `
    <div class="field" [class.wrong]="isWrong()">
      <label [for]="id">{{ label() | translate }}</label>
      <button
        class="choice"
        type="button"
        aria-haspopup="dialog"
        [id]="id"
        [attr.aria-describedby]="id + '-chosen'"
        (click)="open()"
      >
        <span [id]="id + '-chosen'" [class.muted]="!title()">
          {{ title() || ('도시를 선택해주세요' | translate) }}
        </span>
        <app-icon [icon]="icon" />
      </button>
      @if (problem(); as text) {
        <span class="hint">{{ text | translate }}</span>
      }
    </div>
  `,
  styleUrl: '../../catalogue/fields/field.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CityField extends EditorField {
  private readonly modals = inject(ModalController);
  private readonly soundService = inject(SoundService);

  readonly countries = input<CountryChoice[]>([]);
  /** Emits the country when another city was chosen. */
  readonly picked = output<CountryChoice>();

  protected readonly icon = chevronDown;
  protected readonly title = computed(() => {
    const { value } = this.now() as { value: string | null };
    const cities = this.countries().flatMap(({ children }) => children);
    return cities.find(({ key }) => key === value)?.title ?? value;
  });

  protected async open(): Promise<void> {
    void this.soundService.playSelection();
    const { data, role } = await openSelectCity(this.modals, {
      serviceAreaOptions: this.countries(),
      selectedCity: (this.control().value as string | null) ?? '',
      title: '도시',
    });
    this.control().markAsTouched();
    if (role !== 'select' || !data || data.cityItem.key === this.control().value) return;
    this.change(data.cityItem.key);
    this.picked.emit(data.countryItem);
  }
}

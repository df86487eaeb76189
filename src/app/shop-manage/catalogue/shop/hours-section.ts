import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { addOutline, closeOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';

import { FormSection } from '../fields/form-section';
import { SelectField } from '../fields/select-field';
import { SwitchField } from '../fields/switch-field';
import { TimeField } from '../fields/time-field';
import { WeekType } from './shop-build-form';
import { filterWeekOptions } from './shop-choices';
import { ShopEditor } from './shop-editor';

const kinds = {
  sale: {
    start: { control: 'sales_time_start_static', label: '영업시작시간' },
    end: { control: 'sales_time_end_static', label: '영업종료시간' },
  },
  delivery: {
    start: { control: 'delivery_time_start_static', label: '배달/예약/포장시작시간' },
    end: { control: 'delivery_time_end_static', label: '배달/예약/포장종료시간' },
  },
  break: {
    start: { control: 'break_time_start_static', label: '휴식시작시간' },
    end: { control: 'break_time_end_static', label: '휴식종료시간' },
  },
} as const;

/** From when to when: on usual days, and on weekdays with hours of their own. */
@Component({
  selector: 'app-hours-section',
  imports: [FormSection, Icon, SelectField, SwitchField, TimeField, TranslatePipe],
  template: `
    @let fields = editor.shopForm()!.controls;
    @let hours = kind();
    @let isOff = type() === 'break' && !editor.isBreakTime.value;
    <app-form-section>
      <div class="card">
        @if (type() === 'break') {
          <app-switch-field [control]="editor.isBreakTime" label="휴식시간" (turned)="editor.changeBreakTime()" />
        }
        @for (end of [hours.start, hours.end]; track end.control) {
          <app-time-field [control]="fields[end.control]" [label]="end.label" [anchor]="end.control" [isOff]="isOff" />
        }
        <button class="add" type="button" [disabled]="editor.isLocked()" (click)="editor.addSaleTimeWeek(type())">
          <app-icon [icon]="icons.addOutline" />
          {{ '요일별추가' | translate }}
        </button>
      </div>
      @for (row of fields[weeks()].controls; track row) {
        <div class="card">
          <div class="day">
            <app-select-field [control]="row.controls.day_week" label="요일" [options]="days" />
            <button
              class="chip"
              type="button"
              [disabled]="editor.isLocked()"
              (click)="editor.removeSaleTimeWeek(type(), $index)"
            >
              <app-icon [icon]="icons.closeOutline" />
              {{ '삭제' | translate }}
            </button>
          </div>
          <app-time-field
            [control]="row.controls.start_time_static"
            [label]="hours.start.label"
            [anchor]="type() + '_start_time_static_' + $index"
          />
          <app-time-field
            [control]="row.controls.end_time_static"
            [label]="hours.end.label"
            [anchor]="type() + '_end_time_static_' + $index"
          />
        </div>
      }
    </app-form-section>
  `,
  styleUrl: './hours-section.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HoursSection {
  protected readonly editor = inject(ShopEditor);
  protected readonly icons = { addOutline, closeOutline };
  protected readonly days = filterWeekOptions;

  readonly type = input.required<WeekType>();
  protected readonly kind = computed(() => kinds[this.type()]);
  protected readonly weeks = computed(() => `${this.type()}_time_weeks` as const);
}

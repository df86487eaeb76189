import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { chevronDown } from 'ionicons/icons';

import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { CodeGroupOption } from '@/core/records/code-group';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { AgencyArea, AreaPoint, ShopArea, ShopAreaOption } from '@/core/records/shop-area';

import { Choice } from '../fields/choice';
import { refusedFinder, showMissing } from '../fields/editor-field';
import { SelectField } from '../fields/select-field';
import { SwitchField } from '../fields/switch-field';
import { TextField } from '../fields/text-field';
import { TimeField } from '../fields/time-field';
import { EditedArea, takenFrom, withoutAgency } from './edited-area';

/** A sale area: where it is, who brings the orders there and on which terms. */
@Component({
  selector: 'app-area-card',
  imports: [Icon, SelectField, SwitchField, TextField, TimeField, TranslatePipe],
  templateUrl: './area-card.html',
  styleUrl: './area-card.scss',
  host: { class: 'card' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AreaCard {
  private readonly showRefused = refusedFinder();
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);
  protected readonly icon = chevronDown;

  readonly area = input.required<EditedArea>();
  readonly chosen = input(false);
  readonly isManager = input(false);
  readonly submitting = input(false);
  readonly currency = input('');
  readonly deliveryTypes = input<CodeGroupOption[]>([]);
  readonly templates = input<ShopAreaOption[]>([]);
  readonly agencyAreas = input<AgencyArea[]>([]);

  readonly choose = output();
  /** Emits the first corner of new borders, for the map to go there. */
  readonly moved = output<AreaPoint>();
  /** Emits when the area is complete and can be stored. */
  readonly save = output();
  readonly remove = output();

  protected readonly fields = computed(() => this.area().form.controls);
  protected readonly now = computed(() => this.area().now());
  protected readonly isAgency = computed(() => this.now().delivery_type === 'agency');
  /** The delivery fee is agreed in the order's room. */
  protected readonly isAgreed = computed(() => this.now().delivery_type === 'etc');

  private readonly feesOpened = signal(false);
  protected readonly feesOpen = computed(() => this.feesOpened() && !this.isAgreed());
  protected readonly moreOpen = signal(false);

  protected readonly templateChoices = computed(() =>
    this.templates().map(({ id, name }): Choice => ({ value: id!, label: name })),
  );
  protected readonly agencyChoices = computed(() =>
    this.agencyAreas().map((area): Choice => ({
      value: area.id!,
      text: `${area.agency?.name ?? ''} ${this.nameOf(area)}`,
    })),
  );

  protected toggleFees(): void {
    this.feesOpened.update((isOpen) => !isOpen);
  }

  protected changeType(type: Id): void {
    if (type !== 'agency') this.take(withoutAgency(this.now()));
  }

  protected takeTemplate(id: Id): void {
    const path_array = this.templates().find((template) => sameId(template.id, id))?.items?.[0]?.path_array;
    if (path_array?.length) this.take({ path_array });
  }

  protected takeAgencyArea(id: Id): void {
    const source = this.agencyAreas().find((area) => sameId(area.id, id));
    const taken = source && takenFrom(source, this.nameOf(source));
    if (taken) this.take(taken);
  }

  private take(changes: ShopArea): void {
    this.area().form.patchValue(changes);
    if (changes.path_array) this.moved.emit(changes.path_array[0]);
  }

  private nameOf({ name }: AgencyArea): string {
    return name ? (this.translate.instant(name) as string) : '';
  }

  protected check(): void {
    const { form } = this.area();
    const { name, path_array, agency_area_id } = this.now();
    if (!name?.trim()) return void this.toastService.warningTopToast('이름을 입력해주세요|항목');
    if (this.isAgency() && !agency_area_id) {
      return void this.toastService.warningTopToast('배달대행 지역을 선택해주세요');
    }
    if (!this.isAgency() && !path_array?.length) {
      return void this.toastService.warningMiddleToast('지역을 선택해주세요');
    }
    if (form.valid) return this.save.emit();
    // The field says itself what is wrong, once it is in sight.
    showMissing(form);
    this.feesOpened.set(true);
    this.moreOpen.set(true);
    this.showRefused();
  }
}

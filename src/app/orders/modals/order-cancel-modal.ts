import { ChangeDetectionStrategy, Component, OnInit, computed, inject, input, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { CodeGroupService } from '@/core/market/code-group-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { CodeGroupOption } from '@/core/records/code-group';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { UserService } from '@/core/user/user-service';

import { FocusSoon } from './focus-soon';

const ownWords: CodeGroupOption = { value: '', label: '직접입력' };

/** Why an order is cancelled: one of the usual reasons of shops or of customers, or one's own words. */
@Component({
  selector: 'app-order-cancel-modal',
  imports: [FocusSoon, FormsModule, TranslatePipe],
  template: `
    <div class="ion-content-scroll-host padded">
      <h1 class="section-title">{{ '주문취소 사유 선택' | translate }}</h1>
      @if (reasons().length) {
        <ul class="rows" role="radiogroup" [attr.aria-label]="'주문취소 사유 선택' | translate">
          @for (reason of filterOrderCancelMessageOptions(); track reason.value) {
            <li>
              <label class="row">
                <input type="radio" name="reason" [value]="reason.value" [(ngModel)]="selectedOptionValue" />
                {{ reason.label | translate }}
              </label>
            </li>
          }
        </ul>
      }
      @if (!selectedOptionValue()) {
        <div class="field">
          <textarea
            name="message"
            maxlength="191"
            rows="2"
            [placeholder]="'취소 사유를 입력해주세요' | translate"
            [attr.aria-label]="'취소 사유를 입력해주세요' | translate"
            [(ngModel)]="customMessage"
            [appFocusSoon]="!loading()"
          ></textarea>
        </div>
      }
    </div>
    <footer>
      <button class="button" type="button" (click)="close()">{{ '닫기' | translate }}</button>
      <button class="button main" type="button" (click)="select()">{{ '주문취소|단계' | translate }}</button>
    </footer>
  `,
  styles: `
    textarea {
      resize: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderCancelModal implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly codeGroupService = inject(CodeGroupService);
  private readonly overlay = inject(OwnOverlay);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);

  readonly ownerId = input<Id>();
  readonly userId = input<Id>();

  protected readonly loading = signal(true);
  protected readonly reasons = signal<CodeGroupOption[]>([]);
  protected readonly filterOrderCancelMessageOptions = computed(() => [...this.reasons(), ownWords]);
  protected readonly selectedOptionValue = signal<string | number>('');
  protected readonly customMessage = signal('');
  private readonly field = viewChild(FocusSoon);

  async ngOnInit(): Promise<void> {
    const id = (await this.userService.getCurrentUser())?.id;
    const group = sameId(id, this.ownerId())
      ? 'shop-order-cancel-message'
      : sameId(id, this.userId())
        ? 'user-order-cancel-message'
        : '';
    try {
      const groups = await firstValueFrom(this.codeGroupService.getCodeGroupsByIdMulti([group]));
      this.reasons.set(groups[group] ?? []);
    } catch {
      // Without the list, a reason can still be typed.
    }
    this.loading.set(false);
  }

  protected select(): void {
    const chosen = this.selectedOptionValue();
    // The Korean label: each reader gets it in their own language.
    const statusMessage = chosen ? this.reasons().find(({ value }) => value === chosen)?.label : this.customMessage();
    if (!statusMessage) {
      void this.toastService.warningMiddleToast('취소 사유를 입력해주세요');
      this.field()?.now();
      return;
    }
    const cancel = () => void this.overlay.close({ state: 'selected', statusMessage });
    void this.alertService.confirm('주문을 취소하시겠습니까?', cancel, '', '주문취소|단계', '닫기');
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}

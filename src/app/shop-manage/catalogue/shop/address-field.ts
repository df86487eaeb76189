import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { EditorField } from '../fields/editor-field';
import { ShopEditor } from './shop-editor';

/** Where the shop is; another place comes from the address search. */
@Component({
  selector: 'app-address-field',
  imports: [TranslatePipe],
  template: `
    <div class="field" [class.wrong]="isWrong()">
      <span class="label">{{ label() | translate }}</span>
      <div class="place" [class.closed]="!isOpen()">
        <p [class.muted]="!now().value">
          {{ now().value || ('주소 정보가 없습니다. 주소를 선택해 주세요' | translate) }}
          @if (editor.loadingLocation()) {
            <small class="muted">{{ '현재 위치를 찾는 중입니다' | translate }}...</small>
          }
        </p>
        @if (isOpen()) {
          <button class="chip" type="button" (click)="editor.changeLocation()">{{ '변경하기' | translate }}</button>
        }
      </div>
      @if (problem(); as text) {
        <span class="hint">{{ text | translate }}</span>
      }
    </div>
  `,
  styleUrl: '../fields/field.scss',
  styles: `
    .place {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      min-height: 50px;
      padding: var(--space-2) var(--space-2) var(--space-2) var(--space-4);
      border: 1px solid var(--line);
      border-radius: var(--radius-input);
      background: var(--card);
    }

    .closed {
      background: var(--ground);
      color: var(--muted);
    }

    .wrong .place {
      border-color: var(--brand);
    }

    p {
      flex: 1;
      min-width: 0;
      margin: 0;
      overflow-wrap: anywhere;
    }

    small {
      display: block;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddressField extends EditorField {
  protected readonly editor = inject(ShopEditor);
  readonly isOpen = input(false);
}

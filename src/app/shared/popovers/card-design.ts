import { ChangeDetectionStrategy, Component, computed, input, signal } from '@angular/core';

import { expiry, isKnownBrand, maskedNumber } from './card-texts';

/** A saved payment card; a tap turns it over. */
@Component({
  selector: 'app-card-design',
  template: `
    <button type="button" [class.turned]="isTurned()" [attr.aria-label]="number()" (click)="isTurned.set(!isTurned())">
      <span class="side front" [class]="look()">
        @if (brand(); as name) {
          <b class="brand">{{ name }}</b>
        }
        <span class="number">{{ number() }}</span>
        <span class="below">
          <span><small>Card holder</small>{{ holder() || '**** ****' }}</span>
          <span><small>Expires</small>{{ expires() }}</span>
        </span>
      </span>
      <span class="side back" [class]="look()" aria-hidden="true">
        <i class="stripe"></i>
        <span class="panel">***</span>
        @if (brand(); as name) {
          <b class="brand">{{ name }}</b>
        }
      </span>
    </button>
  `,
  styleUrl: './card-design.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CardDesign {
  readonly cardNo = input<string | null>();
  readonly cardExp = input<string | null>();
  readonly cardType = input<string | null>();
  readonly holder = input<string>();

  protected readonly isTurned = signal(false);
  protected readonly number = computed(() => maskedNumber(this.cardNo()));
  protected readonly expires = computed(() => expiry(this.cardExp()));
  protected readonly look = computed(() => (!this.cardType() ? 'silver' : isKnownBrand(this.cardType()!) ? 'slate' : 'blue'));
  protected readonly brand = computed(() => brandNames[this.cardType() ?? ''] ?? (this.cardType() ? 'NAPAS' : ''));
}

const brandNames: Record<string, string> = {
  VC: 'VISA',
  MC: 'Mastercard',
  JC: 'JCB',
  AE: 'AMEX',
  CUP: 'UnionPay',
};
